import { create } from "zustand";
import type { StudioSocialFormat } from "@/domain/studio/operations";

type SamplePick = { format: StudioSocialFormat; presetId: string };

type StudioSamplePickStore = {
  pick: SamplePick | null;
  setPick: (pick: SamplePick | null) => void;
};

/** A sample on its way from the screen of all samples back to the editor that opened it. */
export const useStudioSamplePickStore = create<StudioSamplePickStore>()((set) => ({
  pick: null,
  setPick: (pick) => set({ pick }),
}));
