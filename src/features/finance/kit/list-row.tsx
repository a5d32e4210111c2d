import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { memo, type ReactNode } from "react";
import { type StyleProp, StyleSheet, useWindowDimensions, View, type ViewStyle } from "react-native";
import type { AmountTone, FinanceMoneyValue } from "@/domain/accounting/money-values";
import { Amount, type AmountProps, useSpokenAmount } from "@/money/amount";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import type { ThemeRole } from "@/ui/theme/theme-colors";
import { useIsNarrow } from "@/ui/use-is-narrow";
import { RowSurface } from "./row-surface";

type FinanceListRowProps = {
  title: string;
  titleLines?: number;
  subtitle?: string | null;
  /** Wraps the subtitle instead of cutting it off: for rows whose full subtitle appears on no other screen. */
  wraps?: boolean;
  /** Text for a third line, or an element such as a chip. */
  meta?: ReactNode;
  leadingIcon?: IconComponent;
  iconColor?: ThemeRole;
  /** Null shows a dash; undefined shows no amount at all. */
  amount?: FinanceMoneyValue;
  amountTone?: AmountTone | "auto";
  amountLabel?: string;
  /** Below the amount: a line of text, or an element such as a chip. */
  amountCaption?: ReactNode;
  /** Shown instead of the amount. */
  trailing?: ReactNode;
  onPress?: () => void;
  showChevron?: boolean;
  separator?: boolean;
  disabled?: boolean;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
};

/** The standard row of finance lists: icon, text and amount. */
export const FinanceListRow = memo(function FinanceListRow({
  onPress,
  showChevron = onPress !== undefined,
  separator = true,
  disabled = false,
  accessibilityLabel,
  style,
  ...content
}: FinanceListRowProps) {
  const { title, subtitle, meta, amount, amountTone, amountLabel, amountCaption } = content;
  const label = accessibilityLabel ?? title;
  const spokenAmount = useSpokenAmount();
  return (
    <RowSurface
      accessibilityLabel={label}
      accessibilityValue={spokenValue(
        label,
        ...(subtitle?.split(" · ") ?? []),
        typeof meta === "string" && meta,
        amount !== undefined && spokenAmount({ value: amount, tone: amountTone, label: amountLabel }),
        typeof amountCaption === "string" && amountCaption,
      )}
      disabled={disabled}
      onPress={onPress}
      className={cn(
        "min-h-[60px] flex-row-reverse items-center gap-3 px-3 py-2.5",
        separator && "border-separator",
      )}
      style={[separator && HAIRLINE, style]}
    >
      <RowContent {...content} />
      {showChevron ? <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" /> : null}
    </RowSurface>
  );
});

type RowContentProps = Omit<
  FinanceListRowProps,
  "onPress" | "showChevron" | "separator" | "disabled" | "accessibilityLabel" | "style"
>;

function RowContent({
  title,
  titleLines = 2,
  subtitle,
  wraps,
  meta,
  leadingIcon,
  iconColor = "mutedForeground",
  trailing,
  ...amount
}: RowContentProps) {
  const isNarrow = useIsNarrow();
  return (
    <>
      {leadingIcon && !(isNarrow && amount.amount !== undefined) ? (
        <View className="size-10 items-center justify-center rounded-xl bg-surface-secondary">
          <Icon as={leadingIcon} color={iconColor} />
        </View>
      ) : null}
      <View className="min-w-0 flex-1 items-end">
        <Text numberOfLines={titleLines} className="max-w-full font-num-medium">
          {title}
        </Text>
        {subtitle ? <MutedLine wraps={wraps}>{subtitle}</MutedLine> : null}
        <LineOrChip>{meta}</LineOrChip>
      </View>
      {trailing ?? <AmountColumn {...amount} share={leadingIcon || isNarrow ? undefined : 0.42} />}
    </>
  );
}

function AmountColumn({
  amount,
  amountTone = "auto",
  amountLabel,
  amountCaption,
  share,
}: Pick<RowContentProps, "amount" | "amountTone" | "amountLabel" | "amountCaption"> & { share?: number }) {
  if (amount === undefined) return null;
  return (
    <View className="items-start">
      <RowAmount value={amount} tone={amountTone} label={amountLabel} share={share} />
      <LineOrChip>{amountCaption}</LineOrChip>
    </View>
  );
}

/**
 * The amount at the left end of a row. If the amount takes up more than the fraction `share` of the screen's width, its
 * unit and label go below the digits, to leave room for the title.
 */
export function RowAmount({ share = 0.36, ...props }: AmountProps & { share?: number }) {
  const { width } = useWindowDimensions();
  return <Amount align="left" room={share * width} {...props} />;
}

const LineOrChip = ({ children }: { children?: ReactNode }) =>
  typeof children === "string" && children ? <MutedLine>{children}</MutedLine> : children;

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
