import type { StudioOperationType, StudioSocialFormat } from "./operations";

export type StudioRunStatus = "QUEUED" | "RUNNING" | "COMPLETED" | "FAILED" | "CANCELED";

export type StudioAsset = {
  id: string;
  url: string;
  /** The first one is shown in lists and on cards. */
  thumbnailUrls?: string[];
  width?: number | null;
  height?: number | null;
};

/** The text on a picture for social media (headline and highlights), and the caption of the post. */
export type StudioSocialContent = { headline: string; highlights: string[]; caption: string };

/** Describes the product that some of the input pictures show. */
export type StudioProductContext = {
  /** Set if the product was chosen from the catalog. */
  productId?: number;
  name: string;
  /** Description and specifications, one per line. */
  details: string;
  inputAssetIds: string[];
};

/** One of the pictures generated for a version of the result (see `StudioGeneration`). */
export type StudioCandidate = {
  id: string;
  status: StudioRunStatus;
  modelSlot: number;
  outputAsset: StudioAsset | null;
  /** The picture with its text in a separate layer, so that the text can still be changed. Null if there is none. */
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
  /** What the user asked to change; null for the first version. */
  prompt: string | null;
  socialContent: StudioSocialContent | null;
  candidates: StudioCandidate[];
};

export type StudioIteration = {
  id: string;
  updatedAt: string;
  removeBgMode?: "transparent" | "white" | null;
};

/** The model, pose and background chosen for a virtual model picture. */
export type StudioVirtualSelection = {
  modelPresetId?: string | null;
  /** The user's own model photo, instead of a model from the library. */
  modelAssetId?: string | null;
  posePresetId?: string | null;
  backgroundPresetId?: string | null;
};

/** One request to generate pictures, which takes the server seconds to minutes. */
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
  /** Pictures that were sent with the request. The role "SOURCE" marks product photos. */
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

/**
 * The request body of a new run. The app treats two requests as the same only if their JSON text is equal, so code that
 * builds a request must always add the fields in the same order.
 */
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
  /** The `id` of the sample that serves as a template. */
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
  /** The same for every retry of the same request. */
  idempotencyKey?: string;
};

const FRESH_MS = 60 * 60_000;

export const isStudioRunLive = (status: StudioRunStatus): boolean =>
  status === "QUEUED" || status === "RUNNING";

/** Returns the ids of the runs in progress. A run without an update for an hour counts as lost and is left out. */
export function freshActiveRunIds(
  runs: readonly Pick<StudioRun, "id" | "status" | "updatedAt">[],
  now = Date.now(),
): number[] {
  return runs
    .filter(({ status, updatedAt }) => isStudioRunLive(status) && now - Date.parse(updatedAt) < FRESH_MS)
    .map(({ id }) => id);
}
