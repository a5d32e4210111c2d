import {
  isStudioOperationUsable,
  STUDIO_NO_SAMPLE_ID,
  type StudioEditorOptions,
  type StudioExampleCard,
  type StudioOperation,
  type StudioOperationType,
} from "@/domain/studio/operations";
import type { StudioRunInput } from "@/domain/studio/run";

/** The prompt of a banner if neither the sample nor the user has one. */
export const PLAIN_BANNER = "یک بنر یا پست فروشگاهی تمیز با تمرکز روی محصول بساز.";

type Preset = { id: string };

type StudioRunChoices = {
  mode: StudioOperationType;
  /** Width to height, for example "4:5". */
  aspectRatio: string;
  options: StudioEditorOptions;
  productExample?: StudioExampleCard | null;
  bannerExample?: StudioExampleCard | null;
  virtualModel?: Preset | null;
  virtualBackground?: Preset | null;
  virtualPose?: Preset | null;
};

const sentence = (...parts: string[]) => parts.filter(Boolean).join(" ");
const promptOf = (prompt: string) => (prompt ? { prompt } : {});
/** Built-in samples are not files on the server, so they cannot be sent as a reference. */
const referenceOf = (card: StudioExampleCard | null | undefined) =>
  card && card.source !== "SEEDED" ? { referenceAssetId: card.id } : {};

/**
 * Builds the request fields of an operation, except for its type and photos. The free editor and some guided flows
 * share this function, so that the same choices make the same picture. Fields without a value are always left out,
 * because the idempotency key depends on the request's JSON.
 */
export function buildStudioRunPayload({
  mode,
  aspectRatio,
  options,
  productExample,
  bannerExample,
  virtualModel,
  virtualBackground,
  virtualPose,
}: StudioRunChoices): Omit<StudioRunInput, "operationType" | "inputAssetId"> {
  switch (mode) {
    case "REMOVE_BG":
      return {
        removeBgMode: options.removeBgMode,
        prompt:
          options.removeBgMode === "white"
            ? "Remove background and replace with a clean white background."
            : "Remove background and keep a transparent background.",
        aspectRatio,
      };
    case "PRODUCT_STAGING": {
      const color = options.productBackgroundColor;
      return {
        ...promptOf(
          sentence(
            options.productBackgroundPrompt.trim(),
            color === "NONE" ? "" : `Dominant background color: ${color}.`,
          ),
        ),
        ...(options.productBackgroundMode === "example" ? referenceOf(productExample) : {}),
        aspectRatio,
      };
    }
    case "BANNER_SLIDER": {
      const own = options.bannerPrompt.trim();
      const prompt = sentence(bannerExample?.prompt?.trim() ?? "", own && `راهنمای تکمیلی: ${own}`);
      return {
        prompt: prompt || PLAIN_BANNER,
        ...referenceOf(bannerExample),
        aspectRatio,
      };
    }
    default:
      return {
        ...promptOf(options.virtualPrompt.trim()),
        ...(virtualModel
          ? {
              virtualModel: {
                modelPresetId: virtualModel.id,
                ...(virtualPose ? { posePresetId: virtualPose.id } : {}),
                ...(virtualBackground ? { backgroundPresetId: virtualBackground.id } : {}),
              },
            }
          : {}),
        aspectRatio,
      };
  }
}

type EditorState = Pick<
  StudioEditorOptions,
  | "productBackgroundMode"
  | "selectedProductExampleId"
  | "selectedBannerExampleId"
  | "bannerPrompt"
  | "selectedVirtualModelId"
> & { hasInputAsset: boolean; operation: StudioOperation | null | undefined; mode: StudioOperationType };

/** Returns whether the free editor can start a run with the current choices, or the reason why not. */
export function canGenerateStudio(state: EditorState): { ok: true } | { ok: false; reason: string } {
  const reason = whyNot(state);
  return reason ? { ok: false, reason } : { ok: true };
}

function whyNot({ hasInputAsset, operation, mode, ...chosen }: EditorState): string | null {
  if (!hasInputAsset) return "ابتدا یک تصویر انتخاب کنید.";
  if (!operation || !isStudioOperationUsable(operation)) return "این حالت فعلاً در دسترس نیست.";
  if (
    mode === "PRODUCT_STAGING" &&
    chosen.productBackgroundMode === "example" &&
    !chosen.selectedProductExampleId
  ) {
    return "برای استیج محصول یک نمونه پس‌زمینه انتخاب کنید.";
  }
  const hasBannerSample =
    chosen.selectedBannerExampleId !== "" && chosen.selectedBannerExampleId !== STUDIO_NO_SAMPLE_ID;
  if (mode === "BANNER_SLIDER" && !hasBannerSample && !chosen.bannerPrompt.trim()) {
    return "یک نمونه انتخاب کنید یا پرامپت خودتان را بنویسید.";
  }
  if (mode === "VIRTUAL_MODEL" && !chosen.selectedVirtualModelId) {
    return "یک مدل برای خروجی مجازی انتخاب کنید.";
  }
  return null;
}
