import { useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { listOrEmpty, record } from "@/core/http/shape";
import { useStoreGuide } from "@/core/store-guide";
import { lowStockKeys } from "../query-keys";
import type { LowStockRow } from "./rows";

const FRESH_MS = 30_000;

/** The variants whose sellable stock is at or below their reorder point, in one branch or in all. */
export function useLowStock({ branchId }: { branchId?: number } = {}) {
  return useQuery({
    queryKey: lowStockKeys.list(branchId),
    queryFn: async () => {
      const query = { branchId: branchId === undefined ? undefined : String(branchId) };
      const result = await api.v0.inventory["low-stock"].get({ query });
      return readReply(result, "خطای نامشخص", listOrEmpty(record<LowStockRow>())).payload;
    },
    staleTime: FRESH_MS,
  });
}

/** Whether the shop has set any reorder points; undefined if that is not known. */
export function useHasStockThresholds(): boolean | undefined {
  const { data: guide } = useStoreGuide();
  const tasks = guide?.groups?.flatMap((group) => group.tasks ?? []);
  const task = tasks?.find(({ id }) => id === "stock-thresholds");
  return task && task.status === "ready" && task.skipped !== true;
}
