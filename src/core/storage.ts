import AsyncStorage from "@react-native-async-storage/async-storage";
import { useSyncExternalStore } from "react";
import type { PersistStorage } from "zustand/middleware";
import { logWarning } from "./log";

export async function readJson(key: string): Promise<unknown> {
  const text = await AsyncStorage.getItem(key);
  return text === null ? null : JSON.parse(text);
}

export function writeJson(key: string, value: unknown): Promise<void> {
  return AsyncStorage.setItem(key, JSON.stringify(value));
}

/**
 * Storage for stores that must survive a restart. An unreadable record counts as missing, or else the store would
 * never finish restoring and the app would hang at its start.
 */
export function persistStorage<S>(): PersistStorage<S> {
  return {
    getItem: async (key) => {
      try {
        return (await readJson(key)) as Awaited<ReturnType<PersistStorage<S>["getItem"]>>;
      } catch (error) {
        logWarning(`Stored "${key}" could not be read:`, error);
        return null;
      }
    },
    setItem: (key, value) =>
      writeJson(key, value).catch((error) => logWarning(`"${key}" could not be stored:`, error)),
    removeItem: (key) => AsyncStorage.removeItem(key),
  };
}

type PersistedStore = {
  persist: { hasHydrated: () => boolean; onFinishHydration: (listener: () => void) => () => void };
};

/** Whether a persisted store has been restored. Until then it has its initial values. */
export function useRestored(store: PersistedStore): boolean {
  return useSyncExternalStore(store.persist.onFinishHydration, store.persist.hasHydrated);
}

/** `useRestored` for code outside components: resolves once the store has been restored. */
export function whenRestored(store: PersistedStore): Promise<void> {
  return new Promise((resolve) => {
    if (store.persist.hasHydrated()) resolve();
    else store.persist.onFinishHydration(() => resolve());
  });
}
