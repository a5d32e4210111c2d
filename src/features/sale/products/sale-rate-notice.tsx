import TrendingUp from "lucide-react-native/icons/trending-up";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { useEffect, useRef } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { useLivePrices } from "@/money/live-prices";
import { useMoneyDisplay } from "@/money/money-display";
import { formatRateTime, ratedCurrencyTitle } from "@/money/reference-rates";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text, type TextProps } from "@/ui/text";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { DOUBLE_TAP_MS } from "@/ui/use-double-tap-guard";
import type { CartLine } from "../sale";
import { useSharedSalePricing } from "../sale-pricing-context";
import { useSellFlowStore } from "../store";

/**
 * Shows the exchange rates for the foreign prices in the cart, and reprices the cart when the rates change. Renders
 * nothing if there are no foreign prices, or until the rates have loaded.
 */
export function SaleRateNotice({ style }: { style?: StyleProp<ViewStyle> }) {
  const items = useSellFlowStore((sale) => sale.items);
  const codes = foreignCurrencies(items);
  // The notice may cover a product that the user is tapping, so it only appears after a pause.
  const isDue = foreignCurrencies(useDebouncedValue(items, DOUBLE_TAP_MS)).length > 0;
  return isDue && codes.length > 0 ? <RateLines codes={codes} style={style} /> : null;
}

const foreignCurrencies = (items: CartLine[]) => [
  ...new Set(
    items.flatMap(({ referencePrice, priceEdited }) =>
      referencePrice && !priceEdited ? referencePrice.currencyCode : [],
    ),
  ),
];

function RateLines({ codes, style }: { codes: string[]; style?: StyleProp<ViewStyle> }) {
  const { overview, rateOf } = useLivePrices({ poll: true });
  const { format } = useMoneyDisplay();
  const rates = codes.map((code) => ({ code, currency: rateOf(code) }));
  useRepriceOnRateChange(
    overview && rates.map(({ code, currency }) => `${code} ${currency?.rate.value}`).join(),
  );
  if (!overview) return null;
  const isStale = rates.some(({ currency }) => currency?.rate.isStale);
  const isWarning = isStale || rates.some(({ currency }) => !currency);
  return (
    <View
      accessibilityRole={isWarning ? "alert" : undefined}
      className={cn(
        "flex-row-reverse items-start gap-2 rounded-2xl border bg-surface px-3 py-2.5",
        isWarning ? "border-warning" : "border-border",
      )}
      style={style}
    >
      <View className="pt-0.5">
        <Icon
          as={isWarning ? TriangleAlert : TrendingUp}
          size={ICON_SIZE.sm}
          color={isWarning ? "warningText" : "mutedForeground"}
        />
      </View>
      <View className="flex-1">
        {rates.map(({ code, currency }) => (
          <Line key={code}>
            {currency
              ? `نرخ ${ratedCurrencyTitle(currency)}: ${format(currency.rate.value, overview.businessCurrency.code)} (${formatRateTime(currency.rate.observedAt)})`
              : `نرخی برای ${code} نیست؛ تا نرخ ثبت نشود این کالا فروخته نمی‌شود.`}
          </Line>
        ))}
        {isStale ? (
          <Line className="text-warning-text">نرخ به‌روز نیست؛ فروش با همین نرخ ثبت می‌شود.</Line>
        ) : null}
      </View>
    </View>
  );
}

/** Requests new prices for the cart when the rates change, unless the customer has already begun to pay. */
function useRepriceOnRateChange(rates: string | null) {
  const { requestPreview } = useSharedSalePricing();
  const isUnpaid = useSellFlowStore((sale) => sale.payments.length === 0 && sale.terminalWorkflowId === null);
  const pricedAt = useRef(rates);
  useEffect(() => {
    if (!isUnpaid) return;
    if (pricedAt.current !== null && pricedAt.current !== rates) void requestPreview();
    pricedAt.current = rates;
  }, [rates, isUnpaid, requestPreview]);
}

const Line = ({ className, ...props }: TextProps) => (
  <Text {...props} maxFontSizeMultiplier={1.3} className={cn("font-num text-[12px]", className)} />
);
