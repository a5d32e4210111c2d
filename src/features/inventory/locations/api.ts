import { keepPreviousData, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { asRecord, getUserFacingErrorMessage } from "@/core/errors";
import { authorizedFetch } from "@/core/http/authorized-fetch";
import { API_URL } from "@/core/http/server-address";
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

/** Places one variant, or all variants of a product. */
export type LocationAssignment = {
  variantId?: number;
  productId?: number;
  locationId: number;
  isPrimary?: true;
};

type LocationReply = { payload: unknown; message: string };

const FAILED = "درخواست محل کالا ناموفق بود.";

/** `path` holds numbers and encoded texts only: nothing escapes it on the way. */
export async function storageLocationRequest(
  path: string,
  { method = "GET", body }: { method?: string; body?: unknown } = {},
  fallback = FAILED,
): Promise<LocationReply> {
  const init: RequestInit =
    body === undefined
      ? { method }
      : { method, headers: { "content-type": "application/json" }, body: JSON.stringify(body) };
  const response = await authorizedFetch(`${API_URL}/v0/storage-locations${path}`, init).catch(() => null);
  const reply = asRecord(response?.body);
  const message = typeof reply?.message === "string" ? reply.message : "";
  if (response?.ok && reply?.success === true) return { payload: reply.payload, message };
  throw new Error(message.trim() || fallback);
}

export function buildLocationQueryString(query: Record<string, string | number | boolean | undefined>) {
  const pairs = Object.entries(query).flatMap(([key, value]) =>
    value === undefined || value === ""
      ? []
      : [`${encodeURIComponent(key)}=${encodeURIComponent(String(value))}`],
  );
  return pairs.length > 0 ? `?${pairs.join("&")}` : "";
}

/** Between keystrokes the last results stay. */
export function useStorageLocationSearch(branchId: number | null | undefined, text: string) {
  return useQuery({
    queryKey: storageLocationKeys.search(branchId ?? 0, text),
    queryFn: async () => {
      const query = buildLocationQueryString({ q: text, activeOnly: true, limit: 50 });
      const { payload } = await storageLocationRequest(`/branches/${Number(branchId)}/locations${query}`);
      return (asRecord(payload)?.locations ?? []) as StorageLocationSummary[];
    },
    enabled: Boolean(branchId),
    placeholderData: keepPreviousData,
  });
}

/** A code that matches no location is said at once. */
export function useLocationContentsByCode(
  branchId: number | null | undefined,
  code: string | null | undefined,
) {
  return useQuery({
    queryKey: storageLocationKeys.contents(branchId ?? 0, code ?? ""),
    queryFn: async () => {
      const query = buildLocationQueryString({ code: code ?? "", includeDescendants: true, limit: 500 });
      const { payload } = await storageLocationRequest(`/branches/${Number(branchId)}/contents${query}`);
      return payload as LocationContents;
    },
    enabled: Boolean(branchId && code),
    retry: false,
  });
}

export const useAssignVariantLocation = () =>
  useLocationChange((body: LocationAssignment) =>
    storageLocationRequest("/assignments", { method: "POST", body }),
  );

export const useUnassignVariantLocation = () =>
  useLocationChange(({ variantId, locationId }: { variantId: number; locationId: number }) =>
    storageLocationRequest(`/assignments/${Number(variantId)}/${Number(locationId)}`, { method: "DELETE" }),
  );

function useLocationChange<Input>(send: (input: Input) => Promise<LocationReply>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: send,
    onSuccess: ({ payload, message }) => {
      const warnings = asRecord(payload)?.warnings;
      const hasWarnings = Array.isArray(warnings) && warnings.length > 0;
      Toast.show({ type: hasWarnings ? "warning" : "success", text1: message });
      void client.invalidateQueries({ queryKey: storageLocationKeys.all });
      void client.invalidateQueries({ queryKey: productKeys.all });
    },
    onError: (error) => {
      Toast.show({ type: "error", text1: getUserFacingErrorMessage(error) });
    },
  });
}
