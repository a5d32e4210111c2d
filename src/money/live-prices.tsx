import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useMemo } from "react";
import type { StyleProp, TextStyle } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { anything } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { useBusinessId } from "@/core/session/business-store";
import type { MajorAmount } from "@/domain/money/format";
import { Text } from "@/ui/text";
import { useMoneyDisplay } from "./money-display";
import {
  formatRateTime,
  livePriceOf,
  type ReferenceRatesOverview,
  ratedCurrencyOf,
  ratedCurrencyTitle,
  readReferenceRatesOverview,
} from "./reference-rates";

export const referenceRateKeys = {
  all: ["reference-rates"] as const,
  overview: (businessId: string | null) => ["reference-rates", businessId] as const,
};

const MINUTE = 60_000;
const FETCH_FAILED = "دریافت نرخ‌های روز انجام نشد";
const SAVE_FAILED = "ثبت نرخ دستی انجام نشد";

type RatesOptions = {
  enabled?: boolean;
  /** Refetches every minute while the component is mounted. */
  poll?: boolean;
};

function readOverview(payload: unknown): ReferenceRatesOverview {
  const overview = readReferenceRatesOverview(payload);
  if (!overview) throw new TypeError("no reference rates");
  return overview;
}

export function useReferenceRates({ enabled = true, poll = false }: RatesOptions = {}) {
  const businessId = useBusinessId();
  return useQuery({
    queryKey: referenceRateKeys.overview(businessId),
    queryFn: async () => readReply(await api.v0.rates.get(), FETCH_FAILED, readOverview).payload,
    enabled: enabled && businessId !== null,
    staleTime: MINUTE,
    refetchInterval: poll && MINUTE,
  });
}

/** Returns functions that convert prices at the latest rates. With `enabled: false`, only cached rates are used. */
export function useLivePrices(options?: RatesOptions) {
  const { data: overview = null } = useReferenceRates(options);
  return useMemo(
    () => ({
      overview,
      liveOf: (price: MajorAmount, currencyCode: string | null | undefined) =>
        livePriceOf(overview, price, currencyCode),
      rateOf: (currencyCode: string | null | undefined) => ratedCurrencyOf(overview, currencyCode),
    }),
    [overview],
  );
}

/** `rate` is the price of one unit of `currency` in the business currency, as a decimal number in a string. */
export function useSetManualRate() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (body: { currency: string; rate: string }) =>
      readReply(await api.v0.rates.manual.post(body), SAVE_FAILED, anything).payload,
    onSuccess: () =>
      refreshed([
        client.refetchQueries({ queryKey: referenceRateKeys.all }),
        client.invalidateQueries({ queryKey: ["products"] }),
        client.invalidateQueries({ queryKey: ["pos-products"] }),
      ]),
  });
}

export const manualRateErrorMessage = (failure: unknown) => getUserFacingErrorMessage(failure, SAVE_FAILED);

type LivePriceHintProps = {
  price?: number;
  currencyCode: string;
  /** Displayed if the currency has no usable rate, or if no rates are loaded. */
  fallback?: ReactNode;
  style?: StyleProp<TextStyle>;
};

/**
 * A line below a price in a foreign currency, or below the input for it. Shows the price in the business currency at
 * the latest rate, or the rate itself while no price is entered.
 */
export function LivePriceHint({ price = 0, currencyCode, fallback = null, style }: LivePriceHintProps) {
  const { format } = useMoneyDisplay();
  const { overview, liveOf, rateOf } = useLivePrices();
  const currency = rateOf(currencyCode);
  if (!overview || !currency) return fallback;

  const { rate } = currency;
  const business = overview.businessCurrency.code;
  const time = formatRateTime(rate.observedAt);
  const live = price > 0 ? liveOf(price, currencyCode) : null;
  const basis = time.startsWith("ساعت") ? `نرخ امروز (${time})` : `نرخ ${time}`;
  const text = live
    ? `≈ ${format(live.amount, business)} با ${basis}`
    : `نرخ روز هر ${ratedCurrencyTitle(currency)}: ${format(rate.value, business)} (${time})`;
  return (
    <Text
      maxFontSizeMultiplier={1.3}
      className={`mt-1 text-[12px] leading-[18px] ${rate.isStale ? "text-warning-text" : "text-muted-foreground"}`}
      style={style}
    >
      {rate.isStale ? `${text}؛ نرخ به‌روز نیست و فروش با همین نرخ ثبت می‌شود` : text}
    </Text>
  );
}
