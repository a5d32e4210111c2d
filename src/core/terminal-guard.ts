import { slot } from "./slot";

type ContextChange = (action: () => Promise<unknown>, targetBusinessId?: string) => Promise<unknown>;

/** The card terminals answer whether their work allows another business or a sign-out. */
export const terminalGuard = slot<ContextChange>("terminal context change", { guard: true });

/** Why the user cannot go to this business now, if it is a card payment that keeps them. */
export const switchRefusal =
  slot<(targetBusinessId: string) => Promise<string | undefined>>("business switch refusal");

/** Runs the action only while no card-terminal work would be left behind; fails otherwise. */
export async function withTerminalContextChange<T>(
  action: () => Promise<T>,
  targetBusinessId?: string,
): Promise<T> {
  return (await terminalGuard.call(action, targetBusinessId)) as T;
}
