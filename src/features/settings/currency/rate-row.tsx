/*
 * Draws one currency of the rate list with its title, its rate in the business currency, and the
 * source and age of that rate. Users with the right permission also get a button that opens an
 * input for a manual rate. The row keeps no state: RatesSheet owns the typed entry and passes it
 * down, and the row reports presses and edits back through callbacks. A non-null entry is what
 * mounts the input, so opening, cancelling and clearing after a save all come down to changing
 * that one prop.
 */
import TrendingUp from "lucide-react-native/icons/trending-up";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import type { ReactNode } from "react";
import { Pressable, View } from "react-native";
import { useCan } from "@/core/access/permission-checks";
import { useMoneyDisplay } from "@/money/money-display";
import { MoneyField } from "@/money/money-field";
import { formatRateTime, type RatedCurrency, ratedCurrencyTitle } from "@/money/reference-rates";
import { Icon } from "@/ui/icon";
import { useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

/** The rate that the user is typing. `isRefused` means that the typed text is not a valid amount. */
export type ManualEntry = { code: string; rate: number; isRefused: boolean };

type RateRowProps = {
  currency: RatedCurrency;
  businessCurrency: string;
  /** Displayed above the row; null for the first row. */
  divider: ReactNode;
  /** The rate being typed for this currency; null while its input is hidden. */
  entry: ManualEntry | null;
  disabled: boolean;
  onToggleEntry: () => void;
  /**
   * Takes only the changed fields, which the owner merges into the open entry. The amount and its
   * validity arrive from separate callbacks, so neither has to know the other's latest value.
   */
  onChangeEntry: (change: Partial<ManualEntry>) => void;
};

export function RateRow(props: RateRowProps) {
  const { currency, businessCurrency, divider, entry, disabled, onToggleEntry } = props;
  const { format } = useMoneyDisplay();
  // Hides only the button. The input below depends on `entry` alone, but in RatesSheet an entry
  // begins only with a press of this button, so without the permission none is ever opened.
  const maySetRates = useCan("pricing.rates");
  const { rate } = currency;
  // A currency without a rate isn't stale: it keeps the neutral icon and colour, shows a dash for
  // the amount, and leaves the explanation to sourceOf.
  const isStale = rate?.isStale === true;
  const title = ratedCurrencyTitle(currency);
  return (
    <>
      {divider}
      <View className="gap-2 py-3">
        <View className="flex-row-reverse items-center gap-3">
          <Icon
            as={isStale ? TriangleAlert : TrendingUp}
            color={isStale ? "warningText" : "mutedForeground"}
          />
          <View className="min-w-0 flex-1">
            <Text numberOfLines={1} className="font-medium">
              {title}
            </Text>
            <Text
              className={`font-num text-[12px] leading-[18px] ${isStale ? "text-warning-text" : "text-muted-foreground"}`}
            >
              {sourceOf(currency)}
            </Text>
          </View>
          <Text className="font-num-medium" style={{ fontVariant: ["tabular-nums"] }}>
            {rate ? format(rate.value, businessCurrency) : "—"}
          </Text>
        </View>
        {maySetRates ? (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={`ثبت نرخ دستی ${title}`}
            aria-expanded={entry !== null}
            disabled={disabled}
            onPress={onToggleEntry}
            className="-my-2.5 min-h-10 justify-center self-end pr-8 active:opacity-60 disabled:opacity-50"
          >
            <Text className="font-medium text-[13px] text-link">{entry ? "انصراف" : "ثبت نرخ دستی"}</Text>
          </Pressable>
        ) : null}
        {entry ? <RateEntry {...props} entry={entry} title={title} /> : null}
      </View>
    </>
  );
}

/**
 * Builds the small line under the title. Empty parts are dropped before joining, so a rate without
 * a source label shows just its time, with no leading dot. A stale rate gets a suffix after the
 * same text.
 */
function sourceOf({ rate, policy }: RatedCurrency): string {
  // Only an explicit `false` counts as switched off. A currency without a policy falls through to
  // the message that no rate has been received.
  if (!rate) return policy?.enabled === false ? "خاموش" : "نرخی دریافت نشده";
  const source = [rate.sourceLabel, formatRateTime(rate.observedAt)].filter(Boolean).join(" · ");
  return rate.isStale ? `${source} · به‌روز نیست` : source;
}

/**
 * Narrows `entry` to non-null, because RateRow mounts the input only while an entry exists. That
 * is why RateRow passes `entry` again after spreading its props.
 */
type RateEntryProps = RateRowProps & { entry: ManualEntry; title: string };

function RateEntry({ entry, title, businessCurrency, disabled, onChangeEntry }: RateEntryProps) {
  const { colors } = useTheme();
  const numberStyle = useSheetNumberStyle();
  const { labelOf } = useMoneyDisplay();
  return (
    <View className="gap-1.5">
      <MoneyField
        value={entry.rate}
        onChangeValue={(rate) => onChangeEntry({ rate })}
        onInvalidChange={(isRefused) => onChangeEntry({ isRefused })}
        currencyCode={businessCurrency}
        editable={!disabled}
        showWords
        placeholder={`نرخ هر ${title}`}
        accessibilityLabel={`نرخ دستی ${title}`}
        InputComponent={SheetInput}
        style={{ ...numberStyle, color: colors.foreground }}
      />
      <Text className="text-[12px] text-muted-foreground">
        {`چند ${labelOf(businessCurrency)} برای هر ${title}. از این پس نرخ این ارز دستی است تا در پنل منبع دیگری انتخاب شود.`}
      </Text>
    </View>
  );
}
