import { AttemptKey } from "@/core/attempt-key";

type SocialAction = "create" | "generation" | "retry" | "recompose";

/** Keeps an idempotency key for each action. An unchanged retry reuses the key, so that the server acts only once. */
export function createActionKeys() {
  const held = new Map<SocialAction, AttemptKey>();
  return {
    actionKey(action: SocialAction, identity: object): string {
      const key = held.get(action) ?? new AttemptKey();
      held.set(action, key);
      return key.of(identity);
    },
    forgetActionKey: (action: SocialAction) => void held.delete(action),
    forgetAll: () => held.clear(),
  };
}

export type ActionKeys = ReturnType<typeof createActionKeys>;
