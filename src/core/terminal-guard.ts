import { slot } from "./slot";

type ContextChange = (action: () => Promise<unknown>, targetBusinessId?: string) => Promise<unknown>;

/** Runs a business switch or sign-out, or throws if unfinished card-terminal work prevents it. */
export const terminalGuard = slot<ContextChange>("terminal context change", { guard: true });

/** Returns why a card payment prevents a switch to this business now; undefined if none does. */
export const switchRefusal =
  slot<(targetBusinessId: string) => Promise<string | undefined>>("business switch refusal");

/** Runs the action, or throws if it would leave unfinished card-terminal work behind. */
export async function withTerminalContextChange<T>(
  action: () => Promise<T>,
  targetBusinessId?: string,
): Promise<T> {
  return (await terminalGuard.call(action, targetBusinessId)) as T;
}
