import type { PersistStorage } from "zustand/middleware";
import { persistStorage, whenRestored } from "../storage";
import { currentAdminId, useAuthStore } from "./auth-store";
import { useBusinessStore } from "./business-store";

/** What belongs to a user ends with the session; what belongs to a business ends with either. */
export type Owner = "user" | "business";

/** Runs in the very tick in which the owner has gone, before any screen is drawn for the next one. */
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
 * Storage for a store that `clearOnSwitch` its owner: a record that another one has left counts as missing. Nothing that
 * the session or the business needs for its own restoring may use it, since it waits for both.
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
