import { create } from "zustand";
import { persist } from "zustand/middleware";
import { persistStorage } from "./storage";

type AppSettings = {
  /** Scales photos down further and compresses them more before they are uploaded. */
  dataSaver: boolean;
  /** Lets super administrators expand the assistant's steps to see the input and output of its tools. */
  showToolDetails: boolean;
  setDataSaver: (dataSaver: boolean) => void;
  setShowToolDetails: (showToolDetails: boolean) => void;
};

export const useSettingsStore = create<AppSettings>()(
  persist(
    (set) => ({
      dataSaver: true,
      showToolDetails: false,
      setDataSaver: (dataSaver) => set({ dataSaver }),
      setShowToolDetails: (showToolDetails) => set({ showToolDetails }),
    }),
    {
      name: "settings-storage",
      storage: persistStorage(),
      partialize: ({ dataSaver, showToolDetails }) => ({ dataSaver, showToolDetails }),
    },
  ),
);
