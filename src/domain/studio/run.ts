import type { StudioOperationType, StudioSocialFormat } from "./operations";

export type StudioRunStatus = "QUEUED" | "RUNNING" | "COMPLETED" | "FAILED" | "CANCELED";

export type StudioAsset = {
  id: string;
  url: string;
  /** The first one is the small picture of the cards. */
  thumbnailUrls?: string[];
  width?: number | null;
  height?: number | null;
};

/** The text laid on a social picture, and the caption under it. */
export type StudioSocialContent = { headline: string; highlights: string[]; caption: string };

/** What the studio knows of the product in some of the input pictures. */
export type StudioProductContext = {
  /** Set when it was taken from the catalog. */
  productId?: number;
  name: string;
  /** Description and specifications, one a line. */
  details: string;
  inputAssetIds: string[];
};

/** One picture of a version. */
export type StudioCandidate = {
  id: string;
  status: StudioRunStatus;
  modelSlot: number;
  outputAsset: StudioAsset | null;
  /** A layered picture, whose text can be laid out again. */
  editableOutputAsset: StudioAsset | null;
  socialContent: StudioSocialContent | null;
  errorMessage: string | null;
  createdAt: string;
  updatedAt: string;
};

/** One version of a result. */
export type StudioGeneration = {
  versionIndex: number;
  status: StudioRunStatus;
  /** What was asked for; null for the first version. */
  prompt: string | null;
  socialContent: StudioSocialContent | null;
  candidates: StudioCandidate[];
};

export type StudioIteration = {
  id: string;
  updatedAt: string;
  removeBgMode?: "transparent" | "white" | null;
};

/** What was chosen from the library of virtual models. */
export type StudioVirtualSelection = {
  modelPresetId?: string | null;
  /** The user's own model photo, instead of one of the library. */
  modelAssetId?: string | null;
  posePresetId?: string | null;
  backgroundPresetId?: string | null;
};

/** One order to make pictures. The server works on it for seconds to minutes. */
export type StudioRun = {
  id: number;
  operationType: StudioOperationType;
  socialFormat?: StudioSocialFormat | null;
  status: StudioRunStatus;
  errorMessage: string | null;
  prompt: string | null;
  aspectRatio: string | null;
  estimatedSeconds: number | null;
  inputAsset: StudioAsset;
  /** Further pictures; the role "SOURCE" marks a product photo. */
  contextAssets: { role: string; asset: StudioAsset }[];
  referenceAsset: StudioAsset | null;
  latestOutputAsset: StudioAsset | null;
  /** Oldest first. */
  generations: StudioGeneration[];
  iterations: StudioIteration[];
  socialContent: StudioSocialContent | null;
  socialPromptPresetId?: string | null;
  products?: StudioProductContext[];
  usePresetReference?: boolean;
  virtualSelection?: StudioVirtualSelection | null;
  createdAt: string;
  startedAt?: string | null;
  updatedAt: string;
  completedAt: string | null;
};

export type StudioRunPage = { items: StudioRun[]; meta: { skip: number; take: number; total: number } };

/** The body of a new run. Its JSON text is what tells two orders apart, so builders keep the order of its fields. */
export type StudioRunInput = {
  operationType: StudioOperationType;
  inputAssetId?: string | null;
  inputAssetIds?: string[] | null;
  socialFormat?: StudioSocialFormat | null;
  promptPresetId?: string | null;
  logoAssetId?: string | null;
  useBusinessLogo?: boolean;
  includeBusinessTitle?: boolean;
  includeBusinessPhone?: boolean;
  includeBusinessAddress?: boolean;
  /** A sample to follow. */
  referenceAssetId?: string | null;
  prompt?: string | null;
  estimatedSeconds?: number | null;
  removeBgMode?: "transparent" | "white" | null;
  aspectRatio?: string | null;
  products?: StudioProductContext[];
  socialContent?: StudioSocialContent;
  usePresetReference?: boolean;
  virtualModel?: {
    modelPresetId?: string;
    modelAssetId?: string;
    posePresetId?: string;
    backgroundPresetId?: string;
  };
  /** The same for every attempt at the same order. */
  idempotencyKey?: string;
};

const FRESH_MS = 60 * 60_000;

export const isStudioRunLive = (status: StudioRunStatus): boolean =>
  status === "QUEUED" || status === "RUNNING";

/** Runs under way. One that has not moved for an hour is lost and no longer waited for. */
export function freshActiveRunIds(
  runs: readonly Pick<StudioRun, "id" | "status" | "updatedAt">[],
  now = Date.now(),
): number[] {
  return runs
    .filter(({ status, updatedAt }) => isStudioRunLive(status) && now - Date.parse(updatedAt) < FRESH_MS)
    .map(({ id }) => id);
}
