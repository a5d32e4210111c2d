import type { StoreApi } from "zustand";
import type { StudioRun } from "@/domain/studio/run";
import type {
  useCreateStudioGeneration,
  useCreateStudioRun,
  useRecomposeStudioCandidate,
  useRetryStudioSocialCandidate,
} from "../../../runs/actions";
import type { usePrepareStudioContent } from "../../../samples/presets";
import type { StudioSocialPreset } from "../../../samples/social-preset";
import type { StudioUploads } from "../../../uploads/use-studio-uploads";
import type { ActionKeys } from "./action-keys";
import type { SocialState } from "./social-state";

type Sender<Hook extends () => { mutateAsync: unknown }> = ReturnType<Hook>["mutateAsync"];

/** What the session finds around it at the moment; the screen keeps it up to date. */
export type SocialSurroundings = {
  uploads: StudioUploads;
  preset: StudioSocialPreset | null;
  /** The chosen look may still come with its list. */
  isPresetAwaited: boolean;
  run: StudioRun | null;
  prepare: Sender<typeof usePrepareStudioContent>;
  createRun: Sender<typeof useCreateStudioRun>;
  createVersion: Sender<typeof useCreateStudioGeneration>;
  retry: Sender<typeof useRetryStudioSocialCandidate>;
  recompose: Sender<typeof useRecomposeStudioCandidate>;
  /** Shows an error. */
  tell: (sentence: string) => void;
};

/** What the parts of a session share. */
export type SocialDesk = {
  store: StoreApi<SocialState>;
  keys: ActionKeys;
  around: () => SocialSurroundings;
  /** The function tells whether the same project is still on the desk: a reply for another one changes nothing. */
  watchProject: () => () => boolean;
};
