import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { memo } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import type { AmountTone, FinanceMoneyValue } from "@/domain/accounting/money-values";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { Amount, useSpokenAmount } from "@/money/amount";
import { cn } from "@/ui/cn";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Bar } from "@/ui/list/skeleton";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { useIsNarrow } from "@/ui/use-is-narrow";
import { RowSurface } from "./row-surface";

type FinanceStatCardProps = {
  label: string;
  value: FinanceMoneyValue;
  /** With "number", the caller formats `value`; only its digits are converted to Persian ones. */
  type?: "money" | "number";
  tone?: AmountTone | "auto";
  amountLabel?: string;
  count?: number | null;
  countLabel?: string;
  hint?: string | null;
  icon?: IconComponent;
  onPress?: () => void;
  loading?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** A card with one key figure. It fills its container. */
export const FinanceStatCard = memo(function FinanceStatCard({
  label,
  onPress,
  style,
  icon,
  count,
  countLabel = "فقره",
  hint,
  ...figure
}: FinanceStatCardProps) {
  const isNarrow = useIsNarrow();
  const hasCount = count !== undefined && count !== null;
  const meta = [hasCount ? `${toPersianNumber(count)} ${countLabel}` : "", hint].filter(Boolean).join(" · ");
  const { value, type, tone = "plain", amountLabel, loading } = figure;
  const spokenAmount = useSpokenAmount();
  const spokenFigure =
    type === "number"
      ? String(value ?? "")
      : spokenAmount({ value, tone, label: amountLabel, compact: true });
  const press = withImpact(() => onPress?.());
  return (
    <RowSurface
      accessibilityLabel={label}
      accessibilityValue={loading ? undefined : spokenValue(label, spokenFigure, meta)}
      pressedScale={0.97}
      onPress={onPress && press}
      className="min-h-[104px] flex-1 gap-1.5 rounded-2xl border border-border bg-surface p-3"
      style={style}
    >
      {/* With an icon, the label always takes up two lines, so that the figures of adjacent cards line up. */}
      <View className={cn("flex-row-reverse items-center gap-1", icon && "min-h-[42px]")}>
        {icon && !isNarrow ? (
          <View className="size-7 items-center justify-center rounded-lg bg-accent-soft">
            <Icon as={icon} size={ICON_SIZE.sm} color="accentSoftForeground" />
          </View>
        ) : null}
        <Text numberOfLines={2} className="min-w-0 flex-1 font-medium text-[13px] text-muted-foreground">
          {label}
        </Text>
        {onPress ? <Icon as={ChevronLeft} size={ICON_SIZE.xs} color="mutedForeground" /> : null}
      </View>
      <Figure {...figure} />
      <Text numberOfLines={1} className="mt-auto min-h-[19px] text-[12px] text-muted-foreground">
        {figure.loading ? "" : meta}
      </Text>
    </RowSurface>
  );
});

function Figure({
  value,
  type = "money",
  tone = "plain",
  amountLabel,
  loading = false,
}: Pick<FinanceStatCardProps, "value" | "type" | "tone" | "amountLabel" | "loading">) {
  if (loading) {
    return (
      <View className="h-[30px] items-end justify-center">
        <Bar className="h-5 w-24" />
      </View>
    );
  }
  if (type === "number") {
    return (
      <Text numberOfLines={1} className="font-num-bold text-[20px] leading-[30px]">
        {value === undefined || value === null ? "—" : toPersianNumber(value)}
      </Text>
    );
  }
  return <Amount value={value} tone={tone} label={amountLabel} size="lg" compact />;
}
