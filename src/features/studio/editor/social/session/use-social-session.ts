import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import type { StudioSocialFormat } from "@/domain/studio/operations";
import { Toast } from "@/ui/toast";
import {
  useCreateStudioGeneration,
  useCreateStudioRun,
  useRecomposeStudioCandidate,
  useRetryStudioSocialCandidate,
} from "../../../runs/actions";
import { useStudioRun } from "../../../runs/api";
import { usePrepareStudioContent } from "../../../samples/presets";
import { useStudioSocialPresets } from "../../../samples/social-presets";
import { useStudioUploads } from "../../../uploads/use-studio-uploads";
import { validateSocialStudioDraft } from "../version-helpers";
import { hasUnfinishedWork, startOfSession } from "./saved-work";
import { socialOrderOf } from "./social-order";
import { createSocialSession, type SocialSession } from "./social-session";
import { NO_SOCIAL_SAMPLE_ID } from "./social-state";
import { useBrandSwitches } from "./use-brand-switches";
import { useSavedPreferences, useSavedWork } from "./use-saved-work";

export type SocialSessionOptions = {
  businessId: string;
  draftKey: string;
  sourceProductId?: string;
  initialAssetId?: string;
  initialAssetUrl?: string;
  launchFormat?: StudioSocialFormat;
  /** The preset that is selected at the start. */
  launchPresetId?: string;
  /** The run of an existing post or story to open, finished or not. */
  launchRunId?: number;
};

/**
 * Returns the session's state. A change made in a transition rerenders with low priority, whereas Zustand's `useStore`
 * always rerenders synchronously.
 */
function useSessionState({ store }: SocialSession) {
  const [state, setState] = useState(store.getState);
  useEffect(() => {
    setState(store.getState());
    return store.subscribe((next) => setState(next));
  }, [store]);
  return state;
}

/** Creates the session of one editor screen, and returns it with everything that the screen renders. */
export function useSocialSession(options: SocialSessionOptions) {
  const { businessId, draftKey, initialAssetId, initialAssetUrl, launchFormat, launchRunId } = options;
  const [start] = useState(() =>
    startOfSession({
      businessId,
      draftKey,
      initialAsset: initialAssetId ? { id: initialAssetId, url: initialAssetUrl ?? "" } : undefined,
      format: launchFormat,
      presetId: options.launchPresetId,
      runId: launchRunId,
    }),
  );
  const [session] = useState(() => createSocialSession(start.state));
  const state = useSessionState(session);
  const uploads = useStudioUploads(start.sourceImages, start.logo);
  const presets = useStudioSocialPresets(state.format);
  const runQuery = useStudioRun(state.runId);
  const run = runQuery.data?.id === state.runId ? runQuery.data : null;
  const preset =
    [...(presets.data?.samples ?? []), ...(presets.data?.myPrompts ?? [])].find(
      ({ id }) => id === state.selectedPresetId,
    ) ?? null;
  // No build can start while the selected preset is loading or if it failed to load, because the post would get another
  // design.
  const isPresetAwaited =
    !preset &&
    state.selectedPresetId !== NO_SOCIAL_SAMPLE_ID &&
    (presets.isPending || presets.isFetching || presets.isError);
  const { unknown, can } = usePermissions();
  const mayCreate = unknown || can("studio.create");

  const surroundings = {
    uploads,
    preset,
    isPresetAwaited,
    run,
    prepare: usePrepareStudioContent().mutateAsync,
    createRun: useCreateStudioRun({ announceStart: false }).mutateAsync,
    createVersion: useCreateStudioGeneration().mutateAsync,
    retry: useRetryStudioSocialCandidate().mutateAsync,
    recompose: useRecomposeStudioCandidate().mutateAsync,
    tell: (text2: string) => Toast.show({ type: "error", text1: "استودیو", text2 }),
  };
  useLayoutEffect(() => session.surround(surroundings));
  useEffect(() => session.start(), [session]);

  const isAdopted = useRef(!launchRunId);
  useEffect(() => {
    if (!run) return;
    if (!isAdopted.current) session.openProject(run);
    isAdopted.current = true;
    session.followNewest(run);
  }, [run, session]);

  const isUnfinished = hasUnfinishedWork(state, uploads.sourceImages, run, initialAssetId);
  const discard = useSavedWork({
    draftKey,
    state,
    images: uploads.sourceImages,
    // Changes to the post that the editor was opened with must not overwrite the draft of another post.
    isUnfinished: isUnfinished && (state.runId !== launchRunId || start.isFromDraft),
    isFromDraft: start.isFromDraft,
  });
  useSavedPreferences(businessId, state, uploads.logo);
  const switchBrand = useBrandSwitches(session, start.isFromDraft);

  const draftCheck = validateSocialStudioDraft(socialOrderOf(state, { ...uploads, preset }));
  return {
    ...session,
    state,
    uploads,
    presets,
    preset,
    isPresetAwaited,
    run,
    isRunFailed: runQuery.isError,
    refetchRun: () => void runQuery.refetch(),
    isUnfinished,
    draftCheck,
    switchBrand,
    mayCreate,
    isBuildAllowed: mayCreate && draftCheck.ok && !uploads.hasUnfinishedUploads && !isPresetAwaited,
    /** Deletes the draft, for a user who leaves without finishing the work. */
    discard,
    startNewProject: () => session.resetComposition(launchFormat),
  };
}

export type SocialSessionView = ReturnType<typeof useSocialSession>;
