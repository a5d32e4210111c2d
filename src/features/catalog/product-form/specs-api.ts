/*
 * Connects the specs screens to the server: queries for known labels, a product's specs and
 * suggestions, and mutations that create a label or replace a product's specs. The queries pass
 * their abort signal to the request, so a cancelled query also cancels its call, and the replies
 * go through `readReply` with a Persian fallback message. The query keys share prefixes, which the
 * mutations rely on to refresh the right cache entries after a success.
 */
import { type QueryKey, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { anything, rows } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { productKeys } from "@/records/products/api";
import { Toast } from "@/ui/toast";
import { normalizeCategoryIds, normalizeSpecInputs, type SpecInput, type SpecSuggestion } from "./specs";

export const productSpecKeys = {
  all: ["product-specs"] as const,
  definitions: ["product-specs", "definitions"] as const,
  // Starts with the `definitions` key, so refreshing that prefix reaches the lists with and
  // without inactive labels alike.
  definitionList: (includeInactive: boolean) =>
    [...productSpecKeys.definitions, { includeInactive }] as const,
  products: ["product-specs", "product"] as const,
  product: (productId: number) => [...productSpecKeys.products, productId] as const,
  // Joins the ids in the order given, so callers should normalize them first. Both [3, 2] and
  // ["2", 3] then become "2,3" and share one entry.
  suggestions: (categoryIds: readonly number[], productId?: number) =>
    ["product-specs", "suggestions", categoryIds.join(","), productId ?? null] as const,
};

export type SpecDefinition = { id: number; label: string; usageCount: number };

/** Fetches the spec labels that the business already has. */
export function useSpecDefinitions(includeInactive = false) {
  return useQuery({
    queryKey: productSpecKeys.definitionList(includeInactive),
    queryFn: async ({ signal }) => {
      const query = { includeInactive: String(includeInactive) };
      const result = await api.v0.products["spec-definitions"].get({ query, fetch: { signal } });
      return readReply(result, "خطا در دریافت مشخصه‌ها", rows<SpecDefinition>()).payload;
    },
  });
}

/**
 * Without a product the query stays disabled under the key for id 0. The check inside the fetch
 * also covers a manual refetch, which ignores `enabled`, and narrows the type for the request.
 */
export function useProductSpecs(productId: number | undefined) {
  return useQuery({
    queryKey: productSpecKeys.product(productId ?? 0),
    queryFn: async ({ signal }) => {
      if (!productId) return [];
      const result = await api.v0.products({ productId }).specs.get({ fetch: { signal } });
      return readReply(result, "خطا در دریافت مشخصات محصول", rows<SpecInput>()).payload;
    },
    enabled: Number(productId) > 0,
  });
}

type SuggestionsFor = { categoryIds: readonly unknown[]; productId?: number; enabled?: boolean };

export function useSpecSuggestions({ categoryIds, productId, enabled = true }: SuggestionsFor) {
  const ids = normalizeCategoryIds(categoryIds);
  // Needs at least one valid category or a product to run. No categories and product 5 still sends
  // a request, while no categories and no product stays idle even if the caller enables it.
  return useQuery({
    queryKey: productSpecKeys.suggestions(ids, productId),
    queryFn: async ({ signal }) => {
      const query = { categoryIds: ids.join(","), productId };
      const result = await api.v0.products["spec-suggestions"].get({ query, fetch: { signal } });
      return readReply(result, "خطا در دریافت مشخصه‌های پیشنهادی", rows<SpecSuggestion>()).payload;
    },
    enabled: enabled && (ids.length > 0 || productId !== undefined),
  });
}

export function useCreateSpecDefinition() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async ({ label }: { label: string }) =>
      readReply(await api.v0.products["spec-definitions"].post({ label }), "خطا در ایجاد مشخصه", anything),
    // Refetches the lists that match the prefix, including ones no screen is showing now, so a new
    // label is there when a picker next opens.
    onSuccess: () => refreshed([client.refetchQueries({ queryKey: productSpecKeys.definitions })]),
    onError: showFailure,
  });
}

const showFailure = (error: Error) => {
  Toast.show({ type: "error", text1: "خطا", text2: error.message });
};

/** Returns a mutation that replaces all specs of a product. */
export function useSetProductSpecs() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async ({ productId, specs }: { productId: number; specs: SpecInput[] }) => {
      // The request replaces the whole list, so a row that is dropped here for a blank label or
      // value is also gone from the product.
      const body = { specs: normalizeSpecInputs(specs) };
      const result = await api.v0.products({ productId }).specs.put(body);
      return readReply(result, "خطا در ذخیره مشخصات محصول", anything);
    },
    onSuccess: (_, { productId }) => {
      // Saving specs touches more than the product's own spec list: definitions carry a
      // `usageCount`, and the product detail is cached under separate keys.
      const changed: QueryKey[] = [
        productSpecKeys.product(productId),
        productSpecKeys.definitions,
        productKeys.detail(productId),
      ];
      return refreshed(changed.map((queryKey) => client.invalidateQueries({ queryKey })));
    },
    onError: showFailure,
  });
}
