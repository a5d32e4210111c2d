import type { StudioRun } from "@/domain/studio/run";
import type { StudioSocialDraft, StudioSocialPreferences } from "../../../drafts/draft-records";
import { useStudioDraftStore } from "../../../drafts/drafts-store";
import { contextsForSelectedImages } from "../../../drafts/social-content";
import { isStudioUploadReady, type StudioInputImage } from "../../../uploads/upload-queue";
import { EMPTY_PROJECT, isBusy, recomposeDraft, type SocialState } from "./social-state";

type SavedImage = { id: string; url: string };

const SAVED = [
  "format",
  "selectedPresetId",
  "isDescriptionOpen",
  "extraPrompt",
  "additionalPrompt",
  "useBusinessLogo",
  "includeBusinessTitle",
  "includeBusinessPhone",
  "includeBusinessAddress",
  "products",
  "sourceContext",
  "content",
  "preparedFingerprint",
  "contentDrafts",
  "nextPrompts",
  "runId",
] as const satisfies (keyof SocialState)[];

type SavedWork = Pick<SocialState, (typeof SAVED)[number]> & { sourceImages: SavedImage[] };

const pick = <Source extends object, Name extends keyof Source>(source: Source, names: readonly Name[]) =>
  Object.fromEntries(names.map((name) => [name, source[name]])) as Pick<Source, Name>;

/** Leaves out photos that have not been uploaded yet, because they could not be restored after a restart. */
const savedImages = (images: readonly StudioInputImage[]): SavedImage[] =>
  images.filter(isStudioUploadReady).map(({ id, url }) => ({ id, url }));

export const draftOf = (state: SocialState, images: readonly StudioInputImage[]): StudioSocialDraft =>
  ({ ...pick(state, SAVED), sourceImages: savedImages(images) }) satisfies SavedWork;

export function workOf(draft: StudioSocialDraft | undefined): Partial<SavedWork> {
  return (draft ?? {}) as Partial<SavedWork>;
}

/** Whether closing the screen would lose work. Pictures that the server has already made are not lost. */
export function hasUnfinishedWork(
  state: SocialState,
  images: readonly StudioInputImage[],
  run: StudioRun | null,
  launchAssetId?: string,
): boolean {
  if (isBusy(state)) return true;
  if (state.runId !== null) {
    const { nextPrompts, contentDrafts } = state;
    if (!run) return Object.keys({ ...nextPrompts, ...contentDrafts }).length > 0;
    // Prompts and texts for older versions do not count, because the user can no longer see them.
    const newest = run.generations.at(-1)?.candidates ?? [];
    return newest.some(({ id }) => nextPrompts[id]?.trim() || recomposeDraft(id) in contentDrafts);
  }
  const { name, details } = state.sourceContext ?? {};
  return (
    images.some(({ id }) => id !== launchAssetId) ||
    [state.extraPrompt, state.additionalPrompt].some((text) => text.trim() !== "") ||
    contextsForSelectedImages(
      state.products,
      images.map(({ id }) => id),
    ).some((context) => context.name !== name || context.details !== details)
  );
}

const PREFERENCES = [
  "useBusinessLogo",
  "includeBusinessTitle",
  "includeBusinessPhone",
  "includeBusinessAddress",
  "additionalPromptOpen",
] as const satisfies (keyof SocialState)[];

const FIRST_PREFERENCES: Omit<StudioSocialPreferences, "logo"> = {
  useBusinessLogo: true,
  includeBusinessTitle: false,
  includeBusinessPhone: false,
  includeBusinessAddress: false,
  additionalPromptOpen: false,
};

export const preferencesOf = (
  state: SocialState,
  logo: StudioInputImage | null,
): StudioSocialPreferences => ({
  logo: logo && { id: logo.id, url: logo.url },
  ...pick(state, PREFERENCES),
});

type Launch = {
  businessId: string;
  draftKey: string;
  initialAsset?: SavedImage;
  format?: SocialState["format"];
  presetId?: string;
  runId?: number;
};

/**
 * Returns the initial state. The draft is restored, unless the editor was opened for a run that is not the draft's, or
 * with a preset while the draft already has a run. A preset that the editor was opened with replaces the draft's.
 */
export function startOfSession({ businessId, draftKey, initialAsset, format, presetId, runId }: Launch) {
  const { drafts, socialPreferences } = useStudioDraftStore.getState();
  const draft = workOf(drafts[draftKey]);
  const isWanted = runId ? draft.runId === runId : !presetId || !draft.runId;
  const { sourceImages, ...work } = isWanted ? draft : {};
  const { logo = null, ...preferences } =
    socialPreferences[businessId] ?? (FIRST_PREFERENCES as Partial<StudioSocialPreferences>);
  const state: SocialState = {
    ...EMPTY_PROJECT,
    ...FIRST_PREFERENCES,
    ...preferences,
    format: format ?? "POST",
    ...work,
    ...(runId ? { runId } : {}),
    ...(presetId ? { selectedPresetId: presetId } : {}),
  };
  if (format && !state.runId && state.format !== format) {
    // The draft is for the other format, so its preset cannot be used.
    Object.assign(state, { format, selectedPresetId: presetId ?? EMPTY_PROJECT.selectedPresetId });
  }
  return {
    state,
    logo,
    sourceImages: sourceImages ?? (initialAsset && !runId ? [initialAsset] : []),
    isFromDraft: isWanted && draftKey in drafts,
  };
}
