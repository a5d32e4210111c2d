import type { StudioRunInput, StudioSocialContent } from "@/domain/studio/run";
import { type Place, records } from "../shop";
import { sampleBatches, sampleRuns } from "./sample-runs";

/** One picture of a run. It is in progress until `endsAt`; after that, `outcome` is its status. */
export interface Attempt {
  id: string;
  version: number;
  modelSlot: number;
  prompt: string | null;
  content: StudioSocialContent | null;
  startedAt: number;
  endsAt: number;
  outcome: "COMPLETED" | "FAILED" | "CANCELED";
  outputId: string;
}

export interface Run {
  id: number;
  input: StudioRunInput;
  createdAt: number;
  attempts: Attempt[];
  userId: number;
}

export interface Batch {
  id: number;
  attachToProducts: boolean;
  items: { runId: number; productId: number }[];
}

interface SavedPrompt {
  id: string;
  title: string;
  designPrompt: string;
  /** The asset id of the preview: the picture whose design was saved. Null if a placeholder is shown instead. */
  outputId: string | null;
}

export interface Studio {
  mood: "works" | "fails" | "cancels" | "is slow";
  runs: Run[];
  batches: Batch[];
  prompts: { STORY: SavedPrompt[]; POST: SavedPrompt[] };
  brand: {
    logoAssetId: string | null;
    primaryColor: string | null;
    secondaryColor: string | null;
    showLogo: boolean;
    showTitle: boolean;
    showPhone: boolean;
    showAddress: boolean;
  };
  /** The id of the run or batch by idempotency key, so that a retry does not start or change it again. */
  keys: Map<string, number>;
}

export const studioOf = records(
  "studio",
  (place: Place): Studio => ({
    mood: "works",
    runs: sampleRuns(place),
    batches: sampleBatches(place),
    prompts: { STORY: [], POST: [] },
    brand: {
      logoAssetId: null,
      primaryColor: null,
      secondaryColor: null,
      showLogo: true,
      showTitle: true,
      showPhone: false,
      showAddress: false,
    },
    keys: new Map(),
  }),
);
