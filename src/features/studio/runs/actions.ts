import { type QueryClient, useMutation, useQueryClient } from "@tanstack/react-query";
import { getUserFacingErrorMessage } from "@/core/errors";
import { anything, record } from "@/core/http/shape";
import type { StudioRun, StudioRunInput, StudioSocialContent } from "@/domain/studio/run";
import { productKeys } from "@/records/products/api";
import { Toast } from "@/ui/toast";
import { studioKeys } from "../query-keys";
import { fetchStudio } from "../requests";
import { readRun } from "./read-run";

const RUNS = "/v0/assets/studio/runs";

const send = async (path: string, body: object, fallback: string) =>
  fetchStudio(path, { method: "POST", body: JSON.stringify(body) }, fallback, readRun);

/** Caches the run from the reply, so that the screen shows it immediately, and invalidates all queries for runs. */
function recordRun(client: QueryClient, run: StudioRun) {
  client.setQueryData(studioKeys.run(run.id), run);
  void client.invalidateQueries({ queryKey: studioKeys.runs() });
}

/** A mutation that creates or changes a run. It shows a toast for an error only if `failure` is set. */
function useRunChange<Variables>(
  change: (variables: Variables) => Promise<StudioRun>,
  failure?: string,
  success?: string,
) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: change,
    onSuccess: (run) => {
      recordRun(client, run);
      if (success) Toast.show({ type: "success", text1: "موفق", text2: success });
    },
    onError: (error) => {
      if (!failure) return;
      Toast.show({ type: "error", text1: "خطا", text2: getUserFacingErrorMessage(error, failure) });
    },
  });
}

/** Fields that are left out of the request if they are null. All others are sent as they are, even null. */
const DROPPED_WHEN_NULL = new Set([
  "referenceAssetId",
  "prompt",
  "estimatedSeconds",
  "removeBgMode",
  "aspectRatio",
]);

export const studioRunBody = (input: StudioRunInput) =>
  Object.fromEntries(
    Object.entries(input).filter(([name, value]) => value !== null || !DROPPED_WHEN_NULL.has(name)),
  );

export function useCreateStudioRun({ announceStart = true }: { announceStart?: boolean } = {}) {
  return useRunChange(
    (input: StudioRunInput) => send(RUNS, studioRunBody(input), "خطا در شروع عملیات استودیو"),
    "خطا در شروع پردازش استودیو",
    announceStart ? "پردازش استودیو شروع شد" : undefined,
  );
}

type VersionRequest = {
  runId: number;
  baseIterationId: string;
  prompt: string;
  socialContent: StudioSocialContent;
  idempotencyKey: string;
};

/** Creates a new version of a post or story. */
export function useCreateStudioGeneration() {
  return useRunChange(
    ({ runId, socialContent, idempotencyKey, baseIterationId, prompt }: VersionRequest) =>
      send(
        `${RUNS}/${runId}/generations`,
        { socialContent, idempotencyKey, baseIterationId, prompt },
        "خطا در ایجاد نسخه جدید",
      ),
    "ایجاد نسخه جدید ناموفق بود",
  );
}

type CandidateRequest = { runId: number; iterationId: string; idempotencyKey: string };

const candidatePath = ({ runId, iterationId }: CandidateRequest) =>
  `${RUNS}/${runId}/candidates/${encodeURIComponent(iterationId)}`;

/** Retries a single picture that failed. */
export function useRetryStudioSocialCandidate() {
  const failure = "شروع دوباره ساخت تصویر ناموفق بود";
  return useRunChange(
    (candidate: CandidateRequest) =>
      send(`${candidatePath(candidate)}/retry`, { idempotencyKey: candidate.idempotencyKey }, failure),
    failure,
  );
}

/** Changes the text on a finished picture. */
export function useRecomposeStudioCandidate() {
  return useRunChange(({ content, ...candidate }: CandidateRequest & { content: StudioSocialContent }) =>
    send(
      `${candidatePath(candidate)}/recompose`,
      { content, idempotencyKey: candidate.idempotencyKey },
      "چیدمان متن ناموفق بود",
    ),
  );
}

type EditRequest = { runId: number; baseIterationId: string; prompt: string; idempotencyKey: string };

/** Edits a finished picture as described in `prompt`. */
export function useEditStudioResult() {
  return useRunChange(({ runId, baseIterationId, prompt, idempotencyKey }: EditRequest) =>
    send(
      `${RUNS}/${runId}/iterations`,
      { baseIterationId, prompt, sourceMode: "PREVIOUS_OUTPUT", idempotencyKey },
      "اعمال تغییر ناموفق بود",
    ),
  );
}

export function useAttachStudioOutputToProduct() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (attached: { productId: number; assetId: string }) => {
      const body = JSON.stringify({ appendImageAssetIds: [attached.assetId] });
      await fetchStudio(
        `/v0/products/${attached.productId}`,
        { method: "PATCH", body },
        "افزودن تصویر به محصول ناموفق بود",
        anything,
      );
      return attached;
    },
    onSuccess: ({ productId }) => {
      void client.invalidateQueries({ queryKey: productKeys.lists() });
      void client.invalidateQueries({ queryKey: productKeys.detail(productId) });
    },
  });
}

/**
 * Asks the service to send a push notification when the run ends. Returns whether the run has already ended, or null if
 * the request failed.
 */
export async function requestStudioFinishNotice(runId: number): Promise<boolean | null> {
  try {
    const notice = await fetchStudio(
      `${RUNS}/${runId}/notify-when-ready`,
      { method: "POST" },
      "ثبت اعلان پایان ساخت ناموفق بود",
      record<{ finished?: boolean }>(),
    );
    return notice.finished === true;
  } catch {
    return null;
  }
}
