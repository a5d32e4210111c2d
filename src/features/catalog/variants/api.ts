/*
 * Holds the server queries and changes for variants: attribute keys, their values, and variant
 * presets. Every request passes through `readReply`, which gets the text for a failure and the
 * shape to expect. The changes are all built on `useVariantChange`, which invalidates the stale
 * queries and then shows a toast if the change has a text for it. The query cache is the shared
 * state: `useVariantPresetAttributeCatalog` fills the same entries that `useAttributeKeys` and
 * `useAttributeValues` read.
 */
import { type QueryKey, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { asRecord } from "@/core/errors";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { amount, anything, nullable, record, rows } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { MadeOnce } from "@/records/made-once";
import { productKeys } from "@/records/products/api";
import { recordKeys } from "@/records/record-keys";
import { showFailure, Toast } from "@/ui/toast";
import type { VariantDraft } from "../product-form/variant-drafts";
import { isSavedKeyId, normalizeVariantSelectionValue } from "./selection";
import type { AttributeKey, AttributeValue, VariantPreset, VariantPresetInput } from "./types";

export const variantPresetKeys = recordKeys("variant-presets");
export const attributeKeyKeys = {
  ...recordKeys("attribute-keys"),
  // The id is part of the key, so the values of each attribute key are cached separately.
  values: (keyId: number | null | undefined) => ["attribute-keys", "values", keyId] as const,
};

const presets = api.v0.products["variant-presets"];
const attributeKeys = api.v0.products["attribute-keys"];

/**
 * The flag goes into the query key as well as the request, because the lists with and without
 * inactive presets must not share a cache entry.
 */
export function useVariantPresets(includeInactive = true, enabled = true) {
  return useQuery({
    queryKey: variantPresetKeys.list({ includeInactive }),
    // React Query aborts this signal when the query is cancelled, so a request that nobody waits
    // for any more can stop.
    queryFn: ({ signal }) => fetchPresets(includeInactive, signal),
    enabled,
  });
}

export function useAttributeKeys(enabled = true) {
  return useQuery({
    queryKey: attributeKeyKeys.lists(),
    queryFn: async ({ signal }) => {
      const result = await attributeKeys.get({ fetch: { signal } });
      return readReply(result, "خطا در بارگذاری ویژگی‌ها", rows<AttributeKey>()).payload;
    },
    enabled,
  });
}

/** Fetches an attribute key's values. A key that is not saved yet (`keyId` is 0 or missing) has none. */
export function useAttributeValues(keyId: number | null | undefined) {
  return useQuery({
    queryKey: attributeKeyKeys.values(keyId),
    queryFn: async ({ signal }) => {
      // `enabled` only stops automatic fetches. A manual `refetch` ignores it, so the function
      // itself must also cope with a missing id.
      if (!keyId) return [];
      const result = await attributeKeys({ keyId }).values.get({ fetch: { signal } });
      return readReply(result, "خطا در بارگذاری مقادیر ویژگی", rows<AttributeValue>()).payload;
    },
    enabled: Boolean(keyId),
  });
}

/**
 * Describes a change for `useVariantChange`. Without `changedKeys` nothing is refetched, and
 * without `doneText` success is silent.
 */
type VariantChange<Input, Output> = {
  send: (input: Input) => Promise<Output>;
  /** The queries that the change makes stale. The mutation waits for their refetch. */
  changedKeys?: (input: Input) => QueryKey[];
  /**
   * The fallback for the success toast. A non-empty `message` in the reply takes precedence over
   * it.
   */
  doneText?: string;
  /** True if the sheet shows errors itself, so that no toast is needed. */
  isQuiet?: boolean;
  /**
   * Refetch `changedKeys` after an error too, because the record may have been created nevertheless, either by this
   * request, if only the reply was lost, or by a colleague.
   */
  mayExist?: boolean;
};

/**
 * React Query awaits the promise of `onSuccess` before the mutation settles. `mutateAsync`
 * therefore resolves, and `isPending` ends, only after `refreshed` is done, so a dialog that waits
 * for it closes over refreshed lists.
 */
function useVariantChange<Input, Output>(change: VariantChange<Input, Output>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: change.send,
    onSuccess: async (reply, input) => {
      const keys = change.changedKeys?.(input) ?? [];
      // `refetchType: "all"` also refetches queries that no mounted component observes. By default
      // those would only be marked as stale.
      await refreshed(keys.map((queryKey) => client.invalidateQueries({ queryKey, refetchType: "all" })));
      if (!change.doneText) return;
      // `Output` can be anything, so `message` is looked up without relying on a type. A reply
      // with `message: ""` falls back to `doneText`.
      const message = asRecord(reply)?.message;
      Toast.show({
        type: "success",
        text1: "موفق",
        text2: typeof message === "string" && message ? message : change.doneText,
      });
    },
    onError: (error, input) => {
      if (!change.isQuiet) showFailure(error);
      // Without `mayExist` the left side is falsy, so the list is empty and the loop does nothing.
      const keys = (change.mayExist && change.changedKeys?.(input)) || [];
      // Not awaited, so the caller gets its error without waiting for the refetch.
      for (const queryKey of keys) void client.invalidateQueries({ queryKey });
    },
  });
}

/**
 * Resolves with the whole reply. The selector takes the new key from its `payload` and needs the
 * `id` there to select it at once.
 */
export function useCreateAttributeKey() {
  return useVariantChange({
    send: async (input: { name: string; displayName?: string }) =>
      readReply(await attributeKeys.post(input), "ثبت ویژگی انجام نشد", record<AttributeKey>({ id: amount })),
    changedKeys: () => [attributeKeyKeys.lists()],
    doneText: "ویژگی با موفقیت ایجاد شد",
    mayExist: true,
  });
}

export function useCreateAttributeValue() {
  return useVariantChange({
    send: async ({ keyId, value }: { keyId: number; value: string }) =>
      readReply(
        await attributeKeys({ keyId }).values.post({ value }),
        "ثبت مقدار ویژگی انجام نشد",
        record<AttributeValue>({ id: amount }),
      ),
    // React Query matches invalidated keys by prefix, so a short key reaches every entry that
    // begins with it, not just the list of one attribute key.
    changedKeys: () => [attributeKeyKeys.all],
    doneText: "مقدار ویژگی با موفقیت ایجاد شد",
    mayExist: true,
  });
}

/** Null if the categories have no preset. If they have several, `conflict` is set and `candidates` lists them. */
export type PresetResolution =
  { preset: VariantPreset } | { conflict: unknown; candidates: { preset: VariantPreset }[] } | null;

/**
 * The payload may be null, for categories without a preset. No field is named here, because the
 * two possible answers have different ones; `useResolveVariantPreset` tells them apart.
 */
const readResolution = nullable(record<NonNullable<PresetResolution>>());

/**
 * A read that runs as a mutation, so that it happens on demand and not on render. It names neither
 * `changedKeys` nor `doneText`, so success refetches nothing and shows no toast, while a failure
 * does show one.
 */
export function useResolveVariantPreset() {
  return useVariantChange({
    send: async ({ categoryIds }: { categoryIds: unknown[] }): Promise<PresetResolution> => {
      // The ids may be of any type. For `["5", 5, "x", 0]` the numbers are 5, 5, NaN and 0; the
      // filter keeps the two fives, and the `Set` below reduces them to one, so "5" is sent.
      const ids = categoryIds.map(Number).filter((id) => Number.isFinite(id) && id > 0);
      const result = await api.v0.products["resolve-preset"].get({
        query: { categoryIds: [...new Set(ids)].join(",") },
      });
      const { payload } = readReply(result, "خطا در بررسی الگوی تنوع محصول", readResolution);
      // A `preset` field without a preset, or a falsy `conflict`, becomes null too, so callers
      // need only one test for "no preset".
      return payload && ("preset" in payload ? payload.preset : payload.conflict) ? payload : null;
    },
  });
}

/** Returns a mutation that fetches the business's attribute keys, and the values of those that the variants use. */
export function useVariantPresetAttributeCatalog() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (variants: VariantDraft[]) => {
      // `fetchQuery` stores the list under the key that `useAttributeKeys` reads, and returns the
      // cached list if it is still fresh. Unlike a hook it rejects on failure, which makes the
      // whole mutation fail.
      const keys = await client.fetchQuery({
        queryKey: attributeKeyKeys.lists(),
        networkMode: "always",
        // With `networkMode: "always"` the request is tried even when the device counts as
        // offline. Otherwise it would pause until the connection returns, and the caller would
        // wait without an error.
        queryFn: async () =>
          readReply(
            await attributeKeys.get(),
            "دریافت ویژگی‌ها انجام نشد؛ دوباره تلاش کنید",
            rows<AttributeKey>(),
          ).payload,
      });
      const attributes = variants.flatMap((variant) => variant.attributes ?? []);
      // A saved id decides alone; names are compared only for attributes without one. An attribute
      // with the saved id 3 thus never matches key 5, even if both have the same name.
      const keysInUse = keys.filter((key) =>
        attributes.some(({ keyId, keyName }) =>
          isSavedKeyId(keyId)
            ? keyId === key.id
            : normalizeVariantSelectionValue(keyName) === normalizeVariantSelectionValue(key.name),
        ),
      );
      // `map` starts all the requests at once, so the total wait is about that of the slowest one.
      const valueLists = keysInUse.map(({ id, name, displayName }) =>
        client.fetchQuery({
          queryKey: attributeKeyKeys.values(id),
          networkMode: "always",
          queryFn: async () =>
            readReply(
              await attributeKeys({ keyId: id }).values.get(),
              `دریافت مقدارهای «${displayName || name}» انجام نشد؛ دوباره تلاش کنید`,
              rows<AttributeValue>(),
            ).payload,
        }),
      );
      // `Promise.all` rejects as soon as one list fails, so the caller gets either complete data
      // or an error. `keys` holds every key, but `values` only has those of the keys in use.
      return { keys, values: (await Promise.all(valueLists)).flat() };
    },
  });
}

/**
 * Serves the list query and also the search for an existing preset in `useCreateVariantPreset`,
 * which passes no signal.
 */
async function fetchPresets(includeInactive: boolean, signal?: AbortSignal): Promise<VariantPreset[]> {
  const result = await presets.get({ query: { includeInactive }, fetch: { signal } });
  return readReply(result, "خطا در دریافت الگوهای تنوع محصول", rows<VariantPreset>()).payload;
}

export function useCreateVariantPreset() {
  // The initializer runs once, so the component keeps one `MadeOnce` for its lifetime. A new one
  // on each render could not compare a retry with the input sent before.
  const [once] = useState(
    () =>
      new MadeOnce({
        // Passes `true` to search the inactive presets too. Names are compared exactly, including
        // case and spaces.
        find: async ({ name }: VariantPresetInput) =>
          (await fetchPresets(true)).filter((preset) => preset.name === name),
        send: createPreset,
        // The service cannot change a preset. If the input was changed before the retry, another preset is created,
        // or rejected if its name is taken.
        change: async (preset, input, sent) =>
          JSON.stringify(input) === JSON.stringify(sent) ? preset : createPreset(input),
      }),
  );
  return useVariantChange({
    send: (input: VariantPresetInput) => once.make(input),
    changedKeys: () => [variantPresetKeys.all],
    isQuiet: true,
  });
}

/**
 * Reads the reply twice to tell two failures apart. The first reading puts no demands on the
 * payload, so it reports a refused request. The second fails if the request succeeded but the
 * reply has no usable preset; its text then sends the user to the list, because the preset may
 * exist already.
 */
async function createPreset(input: VariantPresetInput): Promise<VariantPreset> {
  const read = record<{ preset: VariantPreset }>({ preset: record<VariantPreset>({ id: amount }) });
  const result = await presets.post(input);
  readReply(result, "ساخت الگوی تنوع انجام نشد", anything);
  return readReply(result, "پاسخ ساخت الگو معتبر نیست؛ فهرست الگوها را بررسی کنید", read).payload.preset;
}

export type BindPresetInput = {
  presetId: number;
  scope: "CATEGORY" | "MANUAL";
  productId?: number;
  categoryIds?: number[];
  active?: boolean;
};

export function useBindVariantPreset() {
  return useVariantChange({
    // `presetId` goes into the path and the other fields form the body. There is no `doneText`, so
    // success shows no toast here.
    send: async ({ presetId, ...body }: BindPresetInput) =>
      readReply(await presets({ presetId }).bind.post(body), "خطا در ثبت اتصال الگوی تنوع محصول", anything),
    changedKeys: () => [variantPresetKeys.all],
  });
}

/**
 * `variantId` goes into the path, and `productId` is never sent: it only tells
 * `keysOfPricedProduct` which product to refresh. The other fields form the body.
 */
export type VariantPriceInput = {
  variantId: number;
  productId?: number;
  currencyId?: number;
  price?: number;
  discountPercent?: number;
};

export function useWriteVariantPriceToPreset() {
  return useVariantChange({
    send: async ({ variantId, productId: _, ...body }: VariantPriceInput) =>
      readReply(
        await api.v0.products.variants({ variantId }).price["write-to-preset"].post(body),
        "خطا در اعمال قیمت روی الگو",
        anything,
      ),
    changedKeys: keysOfPricedProduct,
    doneText: "قیمت روی الگوی تنوع اعمال شد",
  });
}

/**
 * Takes the same input as `useWriteVariantPriceToPreset` and refreshes the same queries, but posts
 * to another endpoint.
 */
export function useDetachPresetAndUpdateVariantPrice() {
  return useVariantChange({
    send: async ({ variantId, productId: _, ...body }: VariantPriceInput) =>
      readReply(
        await api.v0.products.variants({ variantId }).price["detach-product"].post(body),
        "خطا در جداسازی محصول از الگوی تنوع",
        anything,
      ),
    changedKeys: keysOfPricedProduct,
    doneText: "محصول از الگوی تنوع جدا شد و قیمت ذخیره شد",
  });
}

/**
 * The presets are stale after either price change; the product's detail is added only if the
 * caller gave its id. The test is for the type, so an id of 0 would count as given.
 */
function keysOfPricedProduct({ productId }: VariantPriceInput): QueryKey[] {
  const product = typeof productId === "number" ? [productKeys.detail(productId)] : [];
  return [variantPresetKeys.all, ...product];
}
