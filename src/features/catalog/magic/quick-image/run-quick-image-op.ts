import type { AttemptKey } from "@/core/attempt-key";
import { isInDoubt } from "@/core/http/reply";
import type { StudioRun } from "@/domain/studio/run";
import { fetchStudio } from "@/features/studio/requests";
import { STUDIO_TERMINAL_STATUSES } from "@/features/studio/run-status";
import { readRun } from "@/features/studio/runs/read-run";
import { PRODUCT_IMAGE_RATIO } from "@/records/products/image-rules";
import type { QuickImageOpPreset } from "../../product-form/quick-image-presets";

const POLL_MS = 2500;
const PATIENCE_MS = 300_000;
const LONGEST_MESSAGE = 200;
const FAILED = "پردازش ناموفق بود. دوباره تلاش کنید.";

export type QuickImageOutput = { outputAssetId: string; outputUrl: string };

/** Returns the server's message if it is in Persian and short enough for a toast, else a general one. */
export function toPersianRunError(text: string | null | undefined): string {
  const message = text?.trim() ?? "";
  return /[\u0600-\u06ff]/.test(message) && message.length <= LONGEST_MESSAGE ? message : FAILED;
}

/**
 * Has the studio edit one photo and waits for the result. Throws errors with a message for the user. Each edit costs
 * money, so calling this again with the same input and `orderKey` continues an unfinished edit instead of ordering a
 * second one.
 */
export async function runQuickImageOp(
  inputAssetId: string,
  { operationType, prompt, removeBgMode }: QuickImageOpPreset,
  orderKey: AttemptKey,
): Promise<QuickImageOutput> {
  try {
    const order = { operationType, inputAssetId, prompt, removeBgMode, aspectRatio: PRODUCT_IMAGE_RATIO };
    const { id } = await fetchStudio(
      "/v0/assets/studio/runs",
      { method: "POST", body: JSON.stringify({ ...order, idempotencyKey: orderKey.of(order) }) },
      "خطا در شروع پردازش تصویر",
      readRun,
    );
    const { status, errorMessage, latestOutputAsset } = await pollRunUntilDone(String(id));
    orderKey.done();
    if (status !== "COMPLETED") throw new Error(errorMessage ?? "");
    const outputAssetId = latestOutputAsset?.id?.trim();
    const outputUrl = latestOutputAsset?.url?.trim();
    if (!outputAssetId || !outputUrl) throw new Error("خروجی پردازش تصویر دریافت نشد.");
    return { outputAssetId, outputUrl };
  } catch (error) {
    throw new Error(toPersianRunError(error instanceof Error ? error.message : undefined));
  }
}

async function pollRunUntilDone(runId: string): Promise<StudioRun> {
  const deadline = Date.now() + PATIENCE_MS;
  while (Date.now() < deadline) {
    await new Promise((resolve) => setTimeout(resolve, POLL_MS));
    const run = await fetchStudio(
      `/v0/assets/studio/runs/${runId}`,
      { method: "GET" },
      "خطا در دریافت وضعیت پردازش تصویر",
      readRun,
    ).catch((error) => {
      // Without a usable reply, keep polling, because the studio continues its work meanwhile.
      if (!isInDoubt(error)) throw error;
    });
    if (run && (STUDIO_TERMINAL_STATUSES as readonly string[]).includes(run.status)) return run;
  }
  throw new Error("پردازش تصویر بیش از حد طول کشید. دوباره تلاش کنید.");
}
