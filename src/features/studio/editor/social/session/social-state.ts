import type { StudioSocialFormat } from "@/domain/studio/operations";
import type { StudioProductContext, StudioSocialContent } from "@/domain/studio/run";

export const NO_SOCIAL_SAMPLE_ID = "__no_social_sample__";

/** Progress of a build until the server has accepted it. */
export type SocialBuild = {
  kind: "first" | "version";
  phase: "preparing" | "submitting" | "failed";
  startedAt: number;
};

/** State of the post and story editor, except for its photos and logo, which `useStudioUploads` holds. */
export type SocialState = {
  format: StudioSocialFormat;
  selectedPresetId: string;
  /** Whether the field to describe the design is open. If not, or if a preset is selected, `extraPrompt` is ignored. */
  isDescriptionOpen: boolean;
  extraPrompt: string;
  products: StudioProductContext[];
  /** Details filled in from the product that the editor was opened for, kept to detect changes by the user. */
  sourceContext: StudioProductContext | null;

  isAdvancedOpen: boolean;
  useBusinessLogo: boolean;
  includeBusinessAddress: boolean;
  includeBusinessTitle: boolean;
  includeBusinessPhone: boolean;
  additionalPromptOpen: boolean;
  additionalPrompt: string;

  content: StudioSocialContent | null;
  /** The `SocialOrder.fingerprint` that `content` was written for. If null, the next build requests a new text. */
  preparedFingerprint: string | null;
  /** Texts that the user may have edited, keyed by `recomposeDraft` or, for a new version, by picture and prompt. */
  contentDrafts: Record<string, StudioSocialContent>;
  /** The user's description of the next version, keyed by the id of the picture that it starts from. */
  nextPrompts: Record<string, string>;

  runId: number | null;
  selectedIndex: number;
  /** The newest version that the editor has selected automatically; 0 if none. */
  autoSelectedVersion: number;
  /** Time of the last retry of a failed picture, keyed by the picture's id. */
  retryStartedAt: Record<string, number>;

  buildProgress: SocialBuild | null;
  isPreparing: boolean;
  /** Which of these requests is in flight; null if none. Only one of them is sent at a time. */
  pending: "create" | "generation" | "retry" | "recompose" | null;
  statusMessage: string;

  isSheetOpen: boolean;
  sheetMode: "version" | "recompose";
  /** The picture that the sheet was opened for. Another one may have been selected since. */
  sheetCandidateId: string | null;
  versionPrompt: string | null;
};

/** The fields that a new project resets, with their initial values. */
export const EMPTY_PROJECT = {
  selectedPresetId: NO_SOCIAL_SAMPLE_ID,
  isDescriptionOpen: false,
  extraPrompt: "",
  products: [],
  sourceContext: null,
  isAdvancedOpen: false,
  additionalPrompt: "",
  content: null,
  preparedFingerprint: null,
  contentDrafts: {},
  nextPrompts: {},
  runId: null,
  selectedIndex: 0,
  autoSelectedVersion: 0,
  retryStartedAt: {},
  buildProgress: null,
  isPreparing: false,
  pending: null,
  statusMessage: "",
  isSheetOpen: false,
  sheetMode: "version",
  sheetCandidateId: null,
  versionPrompt: null,
} satisfies Partial<SocialState>;

export const isBuilding = ({ buildProgress }: Pick<SocialState, "buildProgress">): boolean =>
  buildProgress !== null && buildProgress.phase !== "failed";

/** Returns the key in `contentDrafts` for the user's changes to the text of a picture. */
export const recomposeDraft = (candidateId: string) => `recompose:${candidateId}`;

/** Whether no build can start, as another is being prepared or requested, or a picture's text is being replaced. */
export const isBusy = (state: Pick<SocialState, "buildProgress" | "pending">): boolean =>
  isBuilding(state) || state.pending === "recompose";
