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
 * Where stores keep what must outlive a restart. A record that cannot be read counts as missing: a store that
 * never reports itself restored would hold the whole app at its start.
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

/** Whether a persisted store holds what it had before the restart; until then it shows its initial values. */
export function useRestored(store: PersistedStore): boolean {
  return useSyncExternalStore(store.persist.onFinishHydration, store.persist.hasHydrated);
}

/** The same for code outside screens. */
export function whenRestored(store: PersistedStore): Promise<void> {
  return new Promise((resolve) => {
    if (store.persist.hasHydrated()) resolve();
    else store.persist.onFinishHydration(() => resolve());
  });
}
