import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { amount, listOrEmpty, record, rows } from "@/core/http/shape";
import { useBusinessStore } from "@/core/session/business-store";
import type { StudioRunStatus } from "@/domain/studio/run";
import { useIsWatched } from "@/ui/use-is-watched";
import { studioKeys } from "../query-keys";
import { fetchStudio, sendToStudio } from "../requests";

const PATH = "/v0/assets/studio/batches";
const POLL_MS = 4000;

/** A request to make one picture for each of several products. */
export type StudioBatchRequest = {
  operationType: "REMOVE_BG" | "PRODUCT_STAGING";
  items: { inputAssetId: string; productId: number }[];
  removeBgMode?: "white" | "transparent";
  /** Id of the sample that serves as a template. */
  referenceAssetId?: string;
  /** Whether each finished picture is added to its product's photos. */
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

/** `failures` has one entry for each product whose picture could not be started. */
export type CreatedStudioBatch = StudioBatch & { failures: { message?: string }[] };

const readBatch = record<StudioBatch>({ id: amount, items: rows() });

export function useCreateStudioBatch() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (request: StudioBatchRequest): Promise<CreatedStudioBatch> => {
      const options = { method: "POST", body: JSON.stringify(request) };
      const { payload, sent } = await sendToStudio(PATH, options, "ساخت گروهی شروع نشد", readBatch);
      return { ...payload, failures: listOrEmpty(record())(sent.failures) };
    },
    onSuccess: (batch) => {
      client.setQueryData(studioKeys.batch(batch.id), batch);
      void client.invalidateQueries({ queryKey: studioKeys.runs() });
    },
  });
}

/** Loads a batch and polls it until it is finished, but only while the user can see the screen. */
export function useStudioBatch(id: number | null) {
  const isWatched = useIsWatched();
  const businessId = useBusinessStore(({ currentBusinessId }) => currentBusinessId);
  return useQuery({
    queryKey: studioKeys.batch(id ?? 0),
    queryFn: () => fetchStudio(`${PATH}/${id}`, { method: "GET" }, "دریافت ساخت گروهی ناموفق بود", readBatch),
    enabled: businessId !== null && id !== null,
    refetchInterval: ({ state }) => isWatched && !state.data?.finished && POLL_MS,
    refetchIntervalInBackground: false,
  });
}
