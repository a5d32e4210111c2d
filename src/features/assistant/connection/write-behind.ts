import type { PersistStorage, StorageValue } from "zustand/middleware";

const PAUSE_MS = 1000;

/** Combines all writes within a second into one: a streaming answer changes its store many times a second. */
export function writeBehind<S>(storage: PersistStorage<S>): PersistStorage<S> {
  const waiting = new Map<string, StorageValue<S>>();
  const flush = () => {
    for (const [key, value] of waiting) void storage.setItem(key, value);
    waiting.clear();
  };
  return {
    getItem: (key) => waiting.get(key) ?? storage.getItem(key),
    setItem: (key, value) => {
      if (waiting.size === 0) setTimeout(flush, PAUSE_MS);
      waiting.set(key, value);
    },
    removeItem: (key) => {
      waiting.delete(key);
      return storage.removeItem(key);
    },
  };
}
