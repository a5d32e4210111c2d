/*
 * Defines the ways a batch can be made and turns the chosen one into a request body. A mode is a
 * single string, so the form can hold it as one value: either a fixed name or a prefixed sample
 * id. `studioBatchModes` builds those strings and `studioBatchBody` takes them apart again.
 */
import { isBlankStageSample } from "@/domain/studio/blank-stage";
import type { StudioExampleCard } from "@/domain/studio/operations";
import type { StudioCatalogProduct } from "../catalog-products";
import type { StudioBatchRequest } from "./api";

export const STUDIO_BATCH_MAX_PRODUCTS = 20;

export const STUDIO_BATCH_MODES = [
  { value: "WHITE_STAGE", label: "زمینه سفید با سایه" },
  { value: "REMOVE_WHITE", label: "حذف پس‌زمینه، سفید" },
  { value: "REMOVE_TRANSPARENT", label: "حذف پس‌زمینه، شفاف" },
] as const;

/**
 * The prefix marks a mode as a sample and must be the same for building and slicing. A card with
 * id 7 becomes "SAMPLE:7", and the body then carries "7" as `referenceAssetId`.
 */
const SAMPLE = "SAMPLE:";

export type StudioBatchMode = (typeof STUDIO_BATCH_MODES)[number]["value"] | `${typeof SAMPLE}${string}`;

type ModeOption = { value: StudioBatchMode; label: string };

/** Returns the fixed modes, and one for each staging sample that can serve as a template. */
export function studioBatchModes(cards: readonly StudioExampleCard[] = []): ModeOption[] {
  const samples = cards
    .filter((card) => !isBlankStageSample(card) && card.source !== "SEEDED")
    .map(({ id, name }): ModeOption => ({ value: `${SAMPLE}${id}`, label: name }));
  return [...STUDIO_BATCH_MODES, ...samples];
}

/** Returns the request body without its idempotency key. An unchanged body is a retry and gets the same key. */
export function studioBatchBody(
  mode: StudioBatchMode,
  products: Iterable<StudioCatalogProduct>,
  attachToProducts: boolean,
): Omit<StudioBatchRequest, "idempotencyKey"> {
  // Modes that are not removals become staging; WHITE_STAGE is staging without a reference.
  // Products without a primary image are dropped from the items.
  const isRemoval = mode === "REMOVE_WHITE" || mode === "REMOVE_TRANSPARENT";
  return {
    operationType: isRemoval ? "REMOVE_BG" : "PRODUCT_STAGING",
    items: [...products].flatMap(({ id, primaryImage }) =>
      primaryImage ? [{ inputAssetId: primaryImage.assetId, productId: id }] : [],
    ),
    ...(isRemoval
      ? { removeBgMode: mode === "REMOVE_WHITE" ? ("white" as const) : ("transparent" as const) }
      : {}),
    ...(mode.startsWith(SAMPLE) ? { referenceAssetId: mode.slice(SAMPLE.length) } : {}),
    attachToProducts,
  };
}
