/*
 * Reads and saves the shop's shipping origin and counts its shipping zones, through query and
 * mutation hooks. A reply passes through `toShopOrigin`, which turns unusable values into null,
 * and `toInput` then turns null into the empty strings that a form needs. A save goes the other
 * way and sends blank text as null. After a save, the shipping queries, the attention data and the
 * store guide are fetched again.
 */
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { api } from "@/core/http/api";
import { attentionKeys, storeGuideKeys } from "@/core/http/query-keys";
import { readReply } from "@/core/http/reply";
import { anything, listOrEmpty, nullable, record } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { holdBusiness } from "@/core/session/hold-business";
import type { StoreGuide } from "@/core/store-guide";
import { convertArabicNumberToEnglish } from "@/domain/text/digits";
import { showFailure } from "@/ui/toast";

/** The address from which the shop ships its orders. */
export type ShopOrigin = {
  originProvince: string | null;
  originCity: string | null;
  originAddress: string | null;
  originLatitude: number | null;
  originLongitude: number | null;
  originPostalCode: string | null;
};

/**
 * The coordinates are missing on purpose of the form: it does not edit them, and a save does not
 * send them.
 */
export type ShippingOriginInput = { province: string; city: string; address: string; postalCode: string };

/**
 * Both longer keys begin with "shipping", and query keys match by prefix, so refetching `all`
 * covers the origin and the zones.
 */
export const shippingKeys = {
  all: ["shipping"] as const,
  origin: () => ["shipping", "origin"] as const,
  zones: () => ["shipping", "zones"] as const,
};

export const POSTAL_CODE_LENGTH = 10;
const SAVE_FAILED = "ثبت مبدا ارسال انجام نشد";

/**
 * Converts the digits first, because the filter keeps only 0 to 9 and would drop digits of another
 * script. "12345-67890" becomes "1234567890", and of twelve digits the last two are cut off.
 */
export const normalizePostalCode = (text?: string | null) =>
  convertArabicNumberToEnglish(text)
    .replace(/[^0-9]/g, "")
    .slice(0, POSTAL_CODE_LENGTH);

export function toShopOrigin(payload: unknown): ShopOrigin {
  // If this is null, each field below comes out null, so callers get a complete object even when
  // no origin is stored.
  const origin = nullable(record<Partial<Record<keyof ShopOrigin, unknown>>>())(payload);
  // Blank text counts as missing, but text that passes is returned untrimmed.
  const text = (value: unknown) => (typeof value === "string" && value.trim() ? value : null);
  // `Number.isFinite` does not convert, so the string "35.7" gives null, as does NaN. A coordinate
  // of 0 is kept.
  const coordinate = (value: unknown) => (Number.isFinite(value) ? (value as number) : null);
  return {
    originProvince: text(origin?.originProvince),
    originCity: text(origin?.originCity),
    originAddress: text(origin?.originAddress),
    originLatitude: coordinate(origin?.originLatitude),
    originLongitude: coordinate(origin?.originLongitude),
    originPostalCode: text(origin?.originPostalCode),
  };
}

export const toInput = (origin: ShopOrigin): ShippingOriginInput => ({
  province: origin.originProvince ?? "",
  city: origin.originCity ?? "",
  address: origin.originAddress ?? "",
  postalCode: normalizePostalCode(origin.originPostalCode),
});

const fetchOrigin = async () =>
  readReply(await api.v0.shipping.origin.get(), "دریافت مبدا ارسال انجام نشد", toShopOrigin).payload;

/**
 * With `staleTime: 0`, a cached origin is shown at once and fetched again when the query becomes
 * enabled, for example when the form opens.
 */
export const useShippingOrigin = ({ enabled }: { enabled: boolean }) =>
  useQuery({ queryKey: shippingKeys.origin(), queryFn: fetchOrigin, enabled, staleTime: 0 });

/**
 * Keeps just the length, so the cache holds a number under the zones key, not a list.
 */
async function fetchZoneCount(): Promise<number> {
  const result = await api.v0.shipping.zones.get();
  return readReply(result, "دریافت محدوده‌های ارسال انجام نشد", listOrEmpty(anything)).payload.length;
}

/** The number of zones to which the shop ships. */
export function useShippingZones({ enabled }: { enabled: boolean }) {
  const client = useQueryClient();
  const query = useQuery({ queryKey: shippingKeys.zones(), queryFn: fetchZoneCount, enabled, staleTime: 0 });
  const count = query.data;
  useEffect(() => {
    if (!enabled || !count) return;
    const guide = client.getQueryData<StoreGuide | null>(storeGuideKeys.setup());
    // Without a cached guide there is nothing to correct. With 4 zones and a guide that says 0,
    // both queries are refetched. The effect does not depend on the guide, so a guide that still
    // says 0 afterwards does not cause a loop.
    if (!guide || (guide.counts?.shippingZones ?? 0) > 0) return;
    // The cached store guide still says that the shop has no shipping zones, and so may the home tab: refetch both.
    void client.refetchQueries({ queryKey: storeGuideKeys.setup() });
    void client.refetchQueries({ queryKey: attentionKeys.attention() });
  }, [client, enabled, count]);
  return query;
}

/** Saves the edited fields. The others are sent with their latest values, since a colleague may have changed them. */
export function useUpdateShippingOrigin() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (edit: Partial<ShippingOriginInput>) => {
      const business = holdBusiness();
      // Asks the server and not the query cache, which may be older. If this request fails,
      // nothing has been saved.
      const input = { ...toInput(await fetchOrigin()), ...edit };
      // The user may have switched business during the fetch. Without this check, the address of
      // one business could be written to another.
      business.assertSame();
      const result = await api.v0.shipping.origin.patch({
        originProvince: toNullableText(input.province),
        originCity: toNullableText(input.city),
        originAddress: toNullableText(input.address),
        originPostalCode: toNullableText(normalizePostalCode(input.postalCode)),
      });
      const { payload: origin } = readReply(result, SAVE_FAILED, toShopOrigin);
      // The origin is already saved, so a failure to count the zones must not look like a failed save.
      const zoneCount = business.isSame() ? await fetchZoneCount().catch(() => null) : null;
      // A `zoneCount` of null means that the count is unknown, because counting failed or the
      // business changed, while 0 means that there are no zones.
      return { origin, zoneCount };
    },
    // Returns the promise, so `mutateAsync` resolves only after the promise from `refreshed` has
    // settled.
    onSuccess: () =>
      refreshed(
        [shippingKeys.all, attentionKeys.attention(), storeGuideKeys.setup()].map((queryKey) =>
          client.refetchQueries({ queryKey }),
        ),
      ),
    onError: showFailure,
  });
}

const toNullableText = (text: string) => text.trim() || null;
