import type { PersistStorage } from "zustand/middleware";
import { persistStorage, whenRestored } from "../storage";
import { currentAdminId, useAuthStore } from "./auth-store";
import { useBusinessStore } from "./business-store";

/** A user's data is cleared when the session ends, a business's data also when the user switches business. */
export type Owner = "user" | "business";

/**
 * Calls `forget` on sign-out, on a change of user and, for "business", on a change of business. Calls it synchronously,
 * before anything renders for the next user or business.
 */
export function clearOnSwitch(owner: Owner, forget: () => void): void {
  let present = nameOf(owner);
  const look = () => {
    const before = present;
    present = nameOf(owner);
    if (before !== null && before !== present) forget();
  };
  useAuthStore.subscribe(look);
  useBusinessStore.subscribe(look);
}

/**
 * Storage for a store that is cleared with `clearOnSwitch`. A record left by another owner counts as missing. Not for a
 * store that is needed to restore the session or the business, because reading waits until both are restored.
 */
export function ownedStorage<S>(
  owner: Owner,
  storage: PersistStorage<S> = persistStorage(),
): PersistStorage<S> {
  return {
    getItem: async (key) => {
      await Promise.all([whenSessionKnown(), whenRestored(useBusinessStore)]);
      const record = await storage.getItem(key);
      return record && "owner" in record && record.owner === nameOf(owner) ? record : null;
    },
    setItem: (key, value) => {
      const owned = { ...value, owner: nameOf(owner) };
      return storage.setItem(key, owned);
    },
    removeItem: storage.removeItem,
  };
}

function nameOf(owner: Owner): string | null {
  const userId = currentAdminId();
  if (userId === null) return null;
  if (owner === "user") return String(userId);
  const { currentBusinessId } = useBusinessStore.getState();
  return currentBusinessId && `${userId}/${currentBusinessId}`;
}

function whenSessionKnown(): Promise<void> {
  return new Promise((resolve) => {
    if (useAuthStore.getState().initialized) return resolve();
    const stop = useAuthStore.subscribe(({ initialized }) => {
      if (!initialized) return;
      stop();
      resolve();
    });
  });
}
