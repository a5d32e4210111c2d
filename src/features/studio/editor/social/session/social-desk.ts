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

/** Data and requests from React hooks that the session uses. The screen updates them after each render. */
export type SocialSurroundings = {
  uploads: StudioUploads;
  preset: StudioSocialPreset | null;
  /** True if the selected preset is not known because the list is still loading or failed to load. */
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

/** What `firstVersion` and `nextVersion` share. */
export type SessionContext = {
  store: StoreApi<SocialState>;
  keys: ActionKeys;
  around: () => SocialSurroundings;
  /** Returns a function that tells whether the same project is still open. If not, ignore a late response. */
  watchProject: () => () => boolean;
};
