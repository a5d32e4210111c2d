import type { StudioSocialFormat } from "@/domain/studio/operations";
import type { StudioProductContext, StudioSocialContent } from "@/domain/studio/run";

export const NO_SOCIAL_SAMPLE_ID = "__no_social_sample__";

/** The steps of a build before the server works on it. */
export type SocialBuild = {
  kind: "first" | "version";
  phase: "preparing" | "submitting" | "failed";
  startedAt: number;
};

/** Everything that the user has done in the editor of posts, apart from the pictures themselves. */
export type SocialState = {
  format: StudioSocialFormat;
  selectedPresetId: string;
  /** The user describes the look instead of choosing one. */
  isDescriptionOpen: boolean;
  extraPrompt: string;
  products: StudioProductContext[];
  /** What the editor itself has written of its first photo. */
  sourceContext: StudioProductContext | null;

  isAdvancedOpen: boolean;
  useBusinessLogo: boolean;
  includeBusinessAddress: boolean;
  includeBusinessTitle: boolean;
  includeBusinessPhone: boolean;
  additionalPromptOpen: boolean;
  additionalPrompt: string;

  content: StudioSocialContent | null;
  /** What `content` was written for. */
  preparedFingerprint: string | null;
  /** Texts that the user may have changed, by what they are for. */
  contentDrafts: Record<string, StudioSocialContent>;
  /** What is to change next, by the picture that it starts from. */
  nextPrompts: Record<string, string>;

  runId: number | null;
  selectedIndex: number;
  /** The newest version that the editor has moved to by itself. */
  autoSelectedVersion: number;
  /** When the user had a picture made once more, by its id. */
  retryStartedAt: Record<string, number>;

  buildProgress: SocialBuild | null;
  isPreparing: boolean;
  /** Only one order is under way at a time. */
  pending: "create" | "generation" | "retry" | "recompose" | null;
  statusMessage: string;

  isSheetOpen: boolean;
  sheetMode: "version" | "recompose";
  /** The picture that the sheet was opened for: the user may have turned the page since. */
  sheetCandidateId: string | null;
  versionPrompt: string | null;
};

/** What a new project begins with. */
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

/** Where the user's changes to the text of a picture are kept. */
export const recomposeDraft = (candidateId: string) => `recompose:${candidateId}`;

/** New work has to wait. */
export const isBusy = (state: Pick<SocialState, "buildProgress" | "pending">): boolean =>
  isBuilding(state) || state.pending === "recompose";
