/*
 * Defines the steps of each step-by-step studio flow and decides from them whether an operation
 * opens in that flow or in the editor.
 */
import type { StudioOperationType, StudioSocialFormat } from "./operations";

export type StudioFlowStep = {
  id: "PRODUCT" | "SAMPLE" | "MODEL" | "POSE" | "SCENE" | "TEXT" | "RESULT";
  label: string;
};

const PRODUCT: StudioFlowStep = { id: "PRODUCT", label: "محصول" };
const RESULT: StudioFlowStep = { id: "RESULT", label: "نتیجه" };

/**
 * The keys also decide the routing: an operation added here gets the flow pathname at once. Social
 * content is left out because its flow depends on the format.
 */
export const STUDIO_FLOW_STEPS = {
  REMOVE_BG: [PRODUCT, RESULT],
  PRODUCT_STAGING: [PRODUCT, { id: "SAMPLE", label: "صحنه" }, RESULT],
  BANNER_SLIDER: [PRODUCT, { id: "SAMPLE", label: "طرح" }, RESULT],
  VIRTUAL_MODEL: [
    PRODUCT,
    { id: "MODEL", label: "مدل" },
    { id: "POSE", label: "ژست" },
    { id: "SCENE", label: "صحنه" },
    RESULT,
  ],
} as const satisfies Partial<Record<StudioOperationType, readonly StudioFlowStep[]>>;

export const STORY_FLOW_STEPS: readonly StudioFlowStep[] = [
  PRODUCT,
  { id: "SAMPLE", label: "طرح" },
  { id: "TEXT", label: "متن" },
  RESULT,
];

/** Returns whether an operation has a step-by-step flow. The others open in the editor. */
export function hasStudioFlow(operation: StudioOperationType, format?: StudioSocialFormat | null): boolean {
  // A social post, or social content without a format, goes to the editor; GHOST_MANNEQUIN does
  // too, as it has no entry above.
  return operation === "SOCIAL_CONTENT" ? format === "STORY" : operation in STUDIO_FLOW_STEPS;
}

export function studioOperationPathname(
  operation: StudioOperationType,
  format?: StudioSocialFormat | null,
): "/studio/flow" | "/studio/editor" {
  return hasStudioFlow(operation, format) ? "/studio/flow" : "/studio/editor";
}
