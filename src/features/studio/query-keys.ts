/*
 * Builds the cache keys for studio data, most of them scoped to the current business so that one
 * business doesn't read the entries of another.
 */
import { useBusinessStore } from "@/core/session/business-store";
import type { StudioSocialFormat } from "@/domain/studio/operations";

/**
 * Reads the store at call time without subscribing to it, so a key built earlier keeps its old
 * business. With business 7, `run(12)` gives studio, 7, runs, 12.
 */
const ofBusiness = <T extends readonly unknown[]>(...rest: T) =>
  ["studio", useBusinessStore.getState().currentBusinessId, ...rest] as const;

export const studioKeys = {
  all: ["studio"] as const,
  operations: () => ofBusiness("operations"),
  /** The prefix of all keys for runs, so invalidating it also invalidates each single run and every list of runs. */
  runs: () => ofBusiness("runs"),
  run: (id: number) => ofBusiness("runs", id),
  recentRuns: () => ofBusiness("runs", "recent"),
  runHistory: () => ofBusiness("runs", "history"),
  socialRuns: () => ofBusiness("runs", "SOCIAL_CONTENT"),
  // Carries no business id, so the entry is shared between businesses.
  homeSlides: () => ["studio", "home-slides"] as const,
  virtualPresets: () => ["studio", "virtual-presets"] as const,
  socialPresets: (format: StudioSocialFormat) => ofBusiness("social-presets", format),
  allSocialPresets: () => ofBusiness("social-presets"),
  brandKit: () => ofBusiness("brand-kit"),
  catalog: (search: string) => ofBusiness("catalog", search),
  batch: (id: number) => ofBusiness("batch", id),
};
