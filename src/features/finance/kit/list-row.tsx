import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { memo, type ReactNode } from "react";
import { type StyleProp, StyleSheet, useWindowDimensions, View, type ViewStyle } from "react-native";
import type { AmountTone, FinanceMoneyValue } from "@/domain/accounting/money-values";
import { Amount, type AmountProps } from "@/money/amount";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";

type FinanceListRowProps = {
  title: string;
  subtitle?: string | null;
  /** Shows the whole subtitle, where the row opens nothing that would tell the rest. */
  wraps?: boolean;
  /** A third line, or a chip in its place. */
  meta?: ReactNode;
  leadingIcon?: IconComponent;
  /** In place of the icon. */
  leading?: ReactNode;
  /** Null shows a dash; left out, the row has no amount at all. */
  amount?: FinanceMoneyValue;
  amountTone?: AmountTone | "auto";
  amountLabel?: string;
  amountCaption?: string | null;
  /** In place of the amount. */
  trailing?: ReactNode;
  onPress?: () => void;
  showChevron?: boolean;
  separator?: boolean;
  disabled?: boolean;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
};

/** The row of every finance list. */
export const FinanceListRow = memo(function FinanceListRow({
  onPress,
  showChevron = onPress !== undefined,
  separator = true,
  disabled = false,
  accessibilityLabel,
  style,
  ...content
}: FinanceListRowProps) {
  const className = cn(
    "min-h-[60px] flex-row-reverse items-center gap-3 px-3 py-2.5",
    separator && "border-separator",
  );
  const look = [separator && HAIRLINE, style];
  const parts = (
    <>
      <RowContent {...content} />
      {showChevron ? <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" /> : null}
    </>
  );
  if (!onPress) {
    return (
      <View className={className} style={look}>
        {parts}
      </View>
    );
  }
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel ?? content.title}
      disabled={disabled}
      pressedScale={0.99}
      onPress={() => onPress()}
      className={className}
      style={look}
    >
      {parts}
    </AnimatedPressable>
  );
});

type RowContentProps = Omit<
  FinanceListRowProps,
  "onPress" | "showChevron" | "separator" | "disabled" | "accessibilityLabel" | "style"
>;

function RowContent({
  title,
  subtitle,
  wraps,
  meta,
  leadingIcon,
  leading,
  trailing,
  ...amount
}: RowContentProps) {
  return (
    <>
      {leading ??
        (leadingIcon ? (
          <View className="size-10 items-center justify-center rounded-xl bg-surface-secondary">
            <Icon as={leadingIcon} color="mutedForeground" />
          </View>
        ) : null)}
      <View className="min-w-0 flex-1 items-end">
        <Text numberOfLines={1} className="max-w-full font-num-medium">
          {title}
        </Text>
        {subtitle ? <MutedLine wraps={wraps}>{subtitle}</MutedLine> : null}
        {typeof meta === "string" ? meta ? <MutedLine>{meta}</MutedLine> : null : meta}
      </View>
      {trailing ?? <AmountColumn {...amount} />}
    </>
  );
}

function AmountColumn({
  amount,
  amountTone = "auto",
  amountLabel,
  amountCaption,
}: Pick<RowContentProps, "amount" | "amountTone" | "amountLabel" | "amountCaption">) {
  if (amount === undefined) return null;
  return (
    <View className="items-start">
      <RowAmount value={amount} tone={amountTone} label={amountLabel} />
      {amountCaption ? <MutedLine>{amountCaption}</MutedLine> : null}
    </View>
  );
}

/** The amount at the left end of a row. A long one leaves its words for a second line, and the name its place. */
export function RowAmount(props: AmountProps) {
  const { width } = useWindowDimensions();
  return <Amount align="left" room={0.36 * width} {...props} />;
}

function MutedLine({ wraps = false, children }: { wraps?: boolean; children: string }) {
  return (
    <Text
      numberOfLines={wraps ? undefined : 1}
      className="max-w-full font-num text-[12px] text-muted-foreground"
    >
      {children}
    </Text>
  );
}

const HAIRLINE = { borderBottomWidth: StyleSheet.hairlineWidth };
