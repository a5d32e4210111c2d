/*
 * Keeps the last social presets of each business and format in a persisted zustand store. Writers
 * go through `setSocialPresets`; readers must build the same key with `studioHomeCacheKey`.
 */
import { create } from "zustand";
import { persist } from "zustand/middleware";
import { persistStorage } from "@/core/storage";
import type { StudioSocialFormat } from "@/domain/studio/operations";
import type { StudioSocialPresets } from "../samples/social-preset";

type StudioHomeCache = {
  socialPresets: Record<string, StudioSocialPresets>;
  setSocialPresets: (businessId: string, format: StudioSocialFormat, presets: StudioSocialPresets) => void;
};

/**
 * For example "b1:STORY", so posts and stories of one business do not overwrite each other.
 */
export const studioHomeCacheKey = (businessId: string, format: StudioSocialFormat) =>
  `${businessId}:${format}`;

/** Stores the samples and saved prompts for posts and stories on the phone, to show them right after a restart. */
export const useStudioHomeCacheStore = create<StudioHomeCache>()(
  persist(
    (set) => ({
      socialPresets: {},
      setSocialPresets: (businessId, format, presets) =>
        set(({ socialPresets }) => ({
          socialPresets: { ...socialPresets, [studioHomeCacheKey(businessId, format)]: presets },
        })),
    }),
    {
      name: "studio-home-cache",
      version: 1,
      storage: persistStorage(),
      // Only data is saved; the setter is a function and comes from the initial state at each
      // start.
      partialize: ({ socialPresets }) => ({ socialPresets }),
    },
  ),
);
