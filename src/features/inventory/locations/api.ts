import { keepPreviousData, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { type Reply, readReply } from "@/core/http/reply";
import { anything, listOrEmpty, nullable, record, rows } from "@/core/http/shape";
import { productKeys } from "@/records/products/api";
import { Toast } from "@/ui/toast";
import { storageLocationKeys } from "../query-keys";

export type StorageLocationSummary = {
  id: number;
  fullCode: string;
  title?: string | null;
  levelName: string;
};

export type LocationContentsItem = {
  variantId: number;
  locationId: number;
  productId: number;
  variantLabel: string;
  barcode?: string | null;
  sku?: string | null;
  fullCode: string;
  isPrimary: boolean;
};

export type LocationContents = {
  location: { fullCode: string; title?: string | null };
  total?: number;
  items: LocationContentsItem[];
};

/** Assigns a storage location to one variant, or to all variants of a product. */
export type LocationAssignment = {
  variantId?: number;
  productId?: number;
  locationId: number;
  isPrimary?: true;
};

const FAILED = "درخواست محل کالا ناموفق بود.";

const readFound = record<{ locations: StorageLocationSummary[] }>({ locations: rows() });
const readContents = record<LocationContents>({ location: record(), items: rows() });
const readChange = nullable(record<{ warnings?: unknown[] }>({ warnings: listOrEmpty(anything) }));

const locations = api.v0["storage-locations"];
const inBranch = (branchId: number | null | undefined) => locations.branches({ branchId: Number(branchId) });

/** Searches the branch's active storage locations. The previous results stay until those for a new text have loaded. */
export function useStorageLocationSearch(branchId: number | null | undefined, text: string) {
  return useQuery({
    queryKey: storageLocationKeys.search(branchId ?? 0, text),
    queryFn: async () => {
      const query = { q: text || undefined, activeOnly: true, limit: 50 };
      const result = await inBranch(branchId).locations.get({ query });
      return readReply(result, FAILED, readFound).payload.locations;
    },
    enabled: Boolean(branchId),
    placeholderData: keepPreviousData,
  });
}

/**
 * Loads the storage location with this code, and the products in it and in the locations inside it. Does not retry,
 * even if no answer came, so that the user sees any failure immediately.
 */
export function useLocationContentsByCode(
  branchId: number | null | undefined,
  code: string | null | undefined,
) {
  return useQuery({
    queryKey: storageLocationKeys.contents(branchId ?? 0, code ?? ""),
    queryFn: async () => {
      const query = { code, includeDescendants: true, limit: 500 };
      return readReply(await inBranch(branchId).contents.get({ query }), FAILED, readContents).payload;
    },
    enabled: Boolean(branchId && code),
    retry: false,
  });
}

export const useAssignVariantLocation = () =>
  useLocationChange(async (body: LocationAssignment) =>
    readReply(await locations.assignments.post(body), FAILED, readChange),
  );

export const useUnassignVariantLocation = () =>
  useLocationChange(async ({ variantId, locationId }: { variantId: number; locationId: number }) =>
    readReply(await locations.assignments({ variantId, locationId }).delete(), FAILED, readChange),
  );

function useLocationChange<Input>(send: (input: Input) => Promise<Reply<{ warnings?: unknown[] } | null>>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: send,
    onSuccess: ({ payload, message }) => {
      const hasWarnings = (payload?.warnings ?? []).length > 0;
      Toast.show({ type: hasWarnings ? "warning" : "success", text1: message || "محل کالا ذخیره شد" });
      void client.invalidateQueries({ queryKey: storageLocationKeys.all });
      void client.invalidateQueries({ queryKey: productKeys.all });
    },
    onError: (error) => {
      Toast.show({ type: "error", text1: error.message });
    },
  });
}
