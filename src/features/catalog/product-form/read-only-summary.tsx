import Pencil from "lucide-react-native/icons/pencil";
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import type { MajorAmount } from "@/domain/money/format";
import { useLivePrices } from "@/money/live-prices";
import { usePriceFormatter } from "@/money/price-formatter";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { LockedNote } from "@/ui/locked-note";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { percentLabel } from "./percent-badge";

export type SummaryPrice = {
  label: string;
  price: MajorAmount;
  /** If undefined, the price is in the business currency. */
  currencyCode?: string;
  discountPercent?: number;
  onPress?: () => void;
};

export type SummaryStock = { label: string; value: string; onPress?: () => void };

type ProductReadOnlySummaryProps = {
  prices: readonly SummaryPrice[];
  stock?: readonly SummaryStock[];
  note?: string;
};

/** The prices and stock of a product. Rows with `onPress` open an editor. */
export function ProductReadOnlySummary({ prices, stock = [], note }: ProductReadOnlySummaryProps) {
  const { formatPrice } = usePriceFormatter();
  const { overview, liveOf } = useLivePrices();
  const priceText = ({ price, currencyCode }: SummaryPrice) => {
    const own = formatPrice(price, currencyCode, { fallback: "بدون قیمت" });
    const live = liveOf(price, currencyCode);
    return live ? `${formatPrice(live.amount, overview?.businessCurrency.code)} (${own})` : own;
  };
  const rows = [
    ...prices.map((entry) => ({
      ...entry,
      value: priceText(entry),
      detail: entry.discountPercent ? `${percentLabel(entry.discountPercent)} تخفیف` : undefined,
    })),
    ...stock.map((entry) => ({ ...entry, detail: undefined })),
  ];
  return (
    <View className="gap-2">
      <View className="overflow-hidden rounded-2xl border border-border bg-surface">
        {rows.map(({ label, value, detail, onPress }, index) => (
          <SummaryRow
            // The index keeps the keys unique: two variants may have the same name.
            // biome-ignore lint/suspicious/noArrayIndexKey: rows are never moved
            key={`${label}-${index}`}
            label={label}
            divided={index > 0}
            onPress={onPress}
            accessibilityLabel={`${label}: ${value}`}
          >
            <Text numberOfLines={1} className="font-num-medium">
              {value}
            </Text>
            {detail ? (
              <Text numberOfLines={1} className="font-num text-[12px] text-muted-foreground">
                {detail}
              </Text>
            ) : null}
          </SummaryRow>
        ))}
      </View>
      {note ? <LockedNote text={note} /> : null}
    </View>
  );
}

type SummaryRowProps = {
  label: string;
  divided: boolean;
  onPress?: () => void;
  accessibilityLabel: string;
  children: ReactNode;
};

function SummaryRow({ label, divided, onPress, accessibilityLabel, children }: SummaryRowProps) {
  const { colors } = useTheme();
  const content = (
    <>
      <Text numberOfLines={1} className="min-w-[72px] shrink text-muted-foreground">
        {label}
      </Text>
      <View className="min-w-0 flex-1 items-start">{children}</View>
      {onPress ? <Icon as={Pencil} size={ICON_SIZE.sm} color="link" /> : null}
    </>
  );
  const line = divided && { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.divider };
  if (!onPress) {
    return (
      <View accessible accessibilityLabel={accessibilityLabel} className={ROW} style={line}>
        {content}
      </View>
    );
  }
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      accessibilityHint="برای تغییر باز می‌شود"
      onPress={withImpact(onPress)}
      className={`${ROW} active:opacity-60`}
      style={line}
    >
      {content}
    </Pressable>
  );
}

const ROW = "min-h-12 flex-row-reverse items-center gap-3 px-4 py-2";
