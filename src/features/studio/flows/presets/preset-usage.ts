import { create } from "zustand";
import { persist } from "zustand/middleware";
import { persistStorage } from "@/core/storage";

export type PresetUsage = Record<string, { count: number; lastUsedAt: number }>;

type PresetUsageStore = {
  /** Keyed by list (`scope`), then by preset id. */
  usage: Record<string, PresetUsage>;
  record: (scope: string, ids: readonly string[]) => void;
};

/** How often, and how recently, each preset was used on this phone. */
export const useStudioPresetUsageStore = create<PresetUsageStore>()(
  persist(
    (set) => ({
      usage: {},
      record: (scope, ids) =>
        set(({ usage }) => {
          const lastUsedAt = Date.now();
          const used = { ...usage[scope] };
          for (const id of ids) used[id] = { count: (used[id]?.count ?? 0) + 1, lastUsedAt };
          return { usage: { ...usage, [scope]: used } };
        }),
    }),
    {
      name: "studio-preset-usage",
      version: 1,
      storage: persistStorage(),
      partialize: ({ usage }) => ({ usage }),
    },
  ),
);

/** Sorts by number of uses, then by the latest use. Presets that were never used come last, in their old order. */
export function sortByStudioPresetUsage<Item extends { id: string }>(
  items: readonly Item[],
  usage: PresetUsage | undefined,
): readonly Item[] {
  if (!usage) return items;
  const used = ({ id }: Item) => usage[id] ?? { count: 0, lastUsedAt: 0 };
  return [...items].sort((a, b) => used(b).count - used(a).count || used(b).lastUsedAt - used(a).lastUsedAt);
}
