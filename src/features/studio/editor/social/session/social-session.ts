import { createStore } from "zustand";
import type { StudioSocialFormat } from "@/domain/studio/operations";
import type { StudioRun } from "@/domain/studio/run";
import { isStudioUploadReady } from "../../../uploads/upload-queue";
import { createActionKeys } from "./action-keys";
import { firstVersion } from "./first-version";
import { nextVersion } from "./next-version";
import type { SessionContext, SocialSurroundings } from "./social-desk";
import { EMPTY_PROJECT, NO_SOCIAL_SAMPLE_ID, type SocialState } from "./social-state";

/** State and actions for making one post or story at a time, from choosing its photos to its last version. */
export function createSocialSession(initial: SocialState) {
  const store = createStore<SocialState>()(() => initial);
  const keys = createActionKeys();
  let surroundings: SocialSurroundings | null = null;
  let project = 0;
  let isOpen = true;

  const desk: SessionContext = {
    store,
    keys,
    around() {
      if (!surroundings) throw new Error("the session is not on a screen yet");
      return surroundings;
    },
    watchProject() {
      const watched = project;
      return () => isOpen && project === watched;
    },
  };
  const { setState: set } = store;
  const versions = nextVersion(desk);

  return {
    store,
    set,
    surround(now: SocialSurroundings) {
      surroundings = now;
    },
    /** Starts the session. Returns a function that ends it, after which late responses are ignored. */
    start() {
      isOpen = true;
      return () => {
        isOpen = false;
      };
    },

    choosePreset: (selectedPresetId: string) => set({ selectedPresetId }),
    /** Each format has its own presets, so the selected one is reset. */
    chooseFormat: (format: StudioSocialFormat) => set({ format, selectedPresetId: NO_SOCIAL_SAMPLE_ID }),

    /** Starts an empty project. Keeps the switches of the advanced options, and the logo if it has been uploaded. */
    resetComposition(format = store.getState().format) {
      const { uploads } = desk.around();
      const { logo } = uploads;
      project += 1;
      uploads.clear();
      uploads.setLogo(logo && isStudioUploadReady(logo) ? { id: logo.id, url: logo.url } : null);
      keys.forgetAll();
      set({ ...EMPTY_PROJECT, format });
    },

    openProject(run: StudioRun) {
      project += 1;
      const photos = run.contextAssets.filter(({ role }) => role === "SOURCE");
      desk
        .around()
        .uploads.setSourceImages(photos.map(({ asset }) => ({ id: asset.id, url: asset.url ?? "" })));
      set({
        autoSelectedVersion: 0,
        selectedIndex: 0,
        runId: run.id,
        format: run.socialFormat ?? "POST",
        products: run.products ?? [],
        content: run.socialContent ?? null,
        preparedFingerprint: null,
        buildProgress: null,
        isPreparing: false,
        pending: null,
        statusMessage: "",
        isSheetOpen: false,
      });
      versions.followNewest(run);
    },

    ...firstVersion(desk),
    ...versions,
  };
}

export type SocialSession = ReturnType<typeof createSocialSession>;
