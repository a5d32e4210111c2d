/*
 * Runs a debounced query whose key combines the business, the product's identity and the optional
 * product id. A reply counts only if the business is still the current one and the reply names the
 * identity that was asked for; otherwise the query function throws `CancelledError`.
 */
import { CancelledError, useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { nullable, record } from "@/core/http/shape";
import { useBusinessId, useBusinessStore } from "@/core/session/business-store";
import { getProductMagicLookupIdentity } from "@/domain/catalog/lookup-identity";
import { productKeys } from "@/records/products/api";
import { useDebouncedValue } from "@/ui/use-debounced-value";

const TYPING_PAUSE_MS = 500;
const readFound = nullable(record<Record<string, unknown>>());

type LookupOptions = {
  barcode?: string | null;
  title?: string | null;
  productId?: number | null;
  enabled?: boolean;
};

/** Asks the server for what it knows about a product, by barcode, name or marketplace URL, once typing pauses. */
export function useProductMagicLookup({ barcode, title, productId, enabled = true }: LookupOptions) {
  const businessId = useBusinessId();
  const identity = getProductMagicLookupIdentity({ barcode, title });
  const queryKey = productKeys.magicLookup(businessId, identity?.key ?? null, productId);
  // Compared as text, because the key array may be a new object on each render even when its
  // contents are equal.
  const scopeKey = JSON.stringify(queryKey);
  const hasSettled = useDebouncedValue(scopeKey, TYPING_PAUSE_MS) === scopeKey;
  const isWanted = enabled && businessId !== null && identity !== null;

  const query = useQuery({
    queryKey,
    queryFn: async ({ signal }) => {
      // Reads the store directly, since `businessId` is fixed at render time and the user may
      // switch business during the request.
      const isCurrent = () => !signal.aborted && useBusinessStore.getState().currentBusinessId === businessId;
      if (!identity || !isCurrent()) throw new CancelledError();
      const sought = identity.kind === "barcode" ? { barcode: identity.query } : { title: identity.query };
      const body = { ...sought, productId: productId ?? undefined };
      const result = await api.v0.products["ai-lookup"].post(body, { fetch: { signal } });
      if (!isCurrent()) throw new CancelledError();
      const { payload: found } = readReply(result, "جست‌وجوی محصول در دسترس نیست", readFound);
      // A null reply also ends here, as undefined never equals the key.
      if (found?.identityKey !== identity.key) throw new CancelledError();
      return found;
    },
    enabled: isWanted && hasSettled,
    staleTime: 60_000,
    gcTime: 300_000,
    retry: false,
    refetchOnWindowFocus: false,
  });

  // `isPending` covers the typing pause as well as the request, so callers see no idle gap between
  // them.
  return {
    identity,
    scopeKey,
    data: identity && query.data?.identityKey === identity.key ? query.data : undefined,
    isPending: isWanted && (!hasSettled || query.isFetching),
    isError: query.isError,
    isPaused: query.isPaused,
  };
}
