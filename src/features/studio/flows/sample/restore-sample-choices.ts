import { PRODUCT_STAGING_COLOR_OPTIONS } from "@/domain/studio/operations";
import type { StudioRun } from "@/domain/studio/run";
import { PLAIN_BANNER } from "../run-payload";
import { isStudioAspectRatio, type StudioAspectRatio } from "./aspect-ratio";
import { BLANK_SAMPLE_ID, CUSTOM_SAMPLE_ID, type SampleFlowMode, type StagingColor } from "./sample-choices";

// Texts that the app or the server added to the user's own description.
const COLOR = /\s*Dominant background color: (#[0-9a-f]{6}|NONE)\.\s*/i;
const RATIO = /\s*\(?خروجی با نسبت تصویر \S+ تولید شود\.\)?\s*/;
const GUIDANCE = /راهنمای تکمیلی:\s*([\s\S]*)$/;
const ENGLISH_GUIDANCE = /with this guidance: ([\s\S]*?)\.?\s*$/;

export type RestoredSampleChoices = {
  sampleId: string;
  prompt: string;
  color: StagingColor;
  /** Null: use the sample's ratio. */
  aspectRatio: StudioAspectRatio | null;
};

/** Returns the choices that a past run was made with. */
export function restoreSampleChoices(
  run: Pick<StudioRun, "prompt" | "referenceAsset" | "aspectRatio">,
  mode: SampleFlowMode,
): RestoredSampleChoices {
  const stored = run.prompt ?? "";
  const reference = run.referenceAsset;
  const isDescribed = mode === "BANNER_SLIDER" || stored.trim() !== "";

  const [, color] = COLOR.exec(stored) ?? [];
  const hasRatio = RATIO.test(stored);
  const rest = stored.replace(COLOR, " ").replace(RATIO, " ").replace(PLAIN_BANNER, "").trim();
  const guidance = (GUIDANCE.exec(rest) ?? ENGLISH_GUIDANCE.exec(rest))?.[1];
  // If a run with a sample has a ratio in its text but no guidance, the rest is the sample's prompt, not the user's.
  const prompt = guidance ?? (hasRatio && reference ? "" : rest);

  return {
    sampleId: reference?.id ?? (isDescribed ? CUSTOM_SAMPLE_ID : BLANK_SAMPLE_ID),
    prompt: prompt.trim(),
    color:
      PRODUCT_STAGING_COLOR_OPTIONS.find(({ value }) => value.toLowerCase() === color?.toLowerCase())
        ?.value ?? "NONE",
    aspectRatio: mode === "BANNER_SLIDER" && isStudioAspectRatio(run.aspectRatio) ? run.aspectRatio : null,
  };
}
