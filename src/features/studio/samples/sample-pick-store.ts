import { create } from "zustand";
import type { StudioSocialFormat } from "@/domain/studio/operations";

type SamplePick = { format: StudioSocialFormat; presetId: string };

type StudioSamplePickStore = {
  pick: SamplePick | null;
  setPick: (pick: SamplePick | null) => void;
};

/** Passes the sample chosen on the screen of all samples back to the editor that opened that screen. */
export const useStudioSamplePickStore = create<StudioSamplePickStore>()((set) => ({
  pick: null,
  setPick: (pick) => set({ pick }),
}));
