import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { useBusinessStore } from "@/core/session/business-store";
import type { StudioRunStatus } from "@/domain/studio/run";
import { studioKeys } from "../query-keys";
import { fetchStudioJson, fetchStudioPayload, parseResponseMessage } from "../requests";
import { useIsWatched } from "../use-is-watched";

const PATH = "/v0/assets/studio/batches";
const NOT_STARTED = "ساخت گروهی شروع نشد";
const POLL_MS = 4000;

/** One order for many products. */
export type StudioBatchRequest = {
  operationType: "REMOVE_BG" | "PRODUCT_STAGING";
  items: { inputAssetId: string; productId: number }[];
  removeBgMode?: "white" | "transparent";
  /** The sample to follow. */
  referenceAssetId?: string;
  /** Each result joins the photos of its product. */
  attachToProducts: boolean;
  idempotencyKey: string;
};

export type StudioBatchItem = {
  runId: number;
  status: StudioRunStatus;
  productName: string | null;
  inputUrl: string | null;
  outputUrl: string | null;
  outputThumbnailUrl: string | null;
};

export type StudioBatch = {
  id: number;
  total: number;
  done: number;
  failed: number;
  finished: boolean;
  attachToProducts: boolean;
  items: StudioBatchItem[];
};

/** With the products whose pictures were not begun. */
export type CreatedStudioBatch = StudioBatch & { failures: { message?: string }[] };

export function useCreateStudioBatch() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (request: StudioBatchRequest): Promise<CreatedStudioBatch> => {
      const body = await fetchStudioJson(
        PATH,
        { method: "POST", body: JSON.stringify(request) },
        NOT_STARTED,
      );
      const reply = asRecord(body);
      if (reply?.success !== true || !reply.payload) throw new Error(parseResponseMessage(body, NOT_STARTED));
      const failures = Array.isArray(reply.failures) ? reply.failures : [];
      return { ...(reply.payload as StudioBatch), failures };
    },
    onSuccess: (batch) => {
      client.setQueryData(studioKeys.batch(batch.id), batch);
      void client.invalidateQueries({ queryKey: studioKeys.runs() });
    },
  });
}

/** Follows a batch until its last picture. */
export function useStudioBatch(id: number | null) {
  const isWatched = useIsWatched();
  const businessId = useBusinessStore(({ currentBusinessId }) => currentBusinessId);
  return useQuery({
    queryKey: studioKeys.batch(id ?? 0),
    queryFn: async () =>
      (await fetchStudioPayload(
        `${PATH}/${id}`,
        { method: "GET" },
        "دریافت ساخت گروهی ناموفق بود",
      )) as StudioBatch,
    enabled: businessId !== null && id !== null,
    refetchInterval: ({ state }) => isWatched && !state.data?.finished && POLL_MS,
    refetchIntervalInBackground: false,
  });
}
