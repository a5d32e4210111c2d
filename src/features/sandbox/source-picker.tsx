/*
 * Draws a two-way choice between sample data of a trade and a copy, with a grid of trades inside
 * the first option. It keeps no state: the parent passes in the `choice` object, taps call its
 * setters, and the new selection comes back through props. The grid exists only while the trade
 * option is selected, and shows a spinner, a retry button or the tiles, depending on the category
 * query.
 */
import Copy from "lucide-react-native/icons/copy";
import Store from "lucide-react-native/icons/store";
import { ActivityIndicator, Pressable, View } from "react-native";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { type BusinessCategory, SANDBOX_TRADE_LABELS } from "@/domain/sandbox/trades";
import { BusinessCategoryIcon } from "@/features/shop-start/business-category-icon";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { OptionBox } from "./option-box";
import type { SandboxSourceChoice } from "./source-choice";

/**
 * Also the props of `Trades`, so the choice is handed down whole.
 */
type SandboxSourcePickerProps = { choice: SandboxSourceChoice; disabled: boolean };

export function SandboxSourcePicker({ choice, disabled }: SandboxSourcePickerProps) {
  const { type, setType } = choice;
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel={SANDBOX_COPY.sourceLabel} className="gap-2.5">
      <OptionBox
        title={SANDBOX_COPY.sourceTrade}
        caption={SANDBOX_COPY.sourceTradeHint}
        icon={Store}
        isSelected={type === "trade"}
        disabled={disabled}
        onSelect={() => setType("trade")}
      >
        {type === "trade" ? <Trades choice={choice} disabled={disabled} /> : null}
      </OptionBox>
      <OptionBox
        title={SANDBOX_COPY.sourceCopy}
        caption={SANDBOX_COPY.sourceCopyHint}
        icon={Copy}
        isSelected={type === "copy"}
        disabled={disabled}
        onSelect={() => setType("copy")}
      />
    </View>
  );
}

/**
 * Uses the resolved `category` for the highlight, not the last tapped id, so the marked tile is
 * the one that `source` was derived from.
 */
function Trades({ choice, disabled }: SandboxSourcePickerProps) {
  const { colors } = useTheme();
  const { categories, category, source, loading, failed, retry, setCategoryId } = choice;
  // A retry after a failed first load makes the query pending again, so the spinner replaces the
  // retry button until the reply arrives.
  if (loading) return <ActivityIndicator size="small" color={colors.accent} className="py-3" />;
  if (failed) {
    return (
      <Pressable accessibilityRole="button" onPress={retry} className="min-h-11 justify-center">
        <Text className="text-[13px] text-warning-text">{SANDBOX_COPY.categoriesError}</Text>
      </Pressable>
    );
  }
  // With no category resolved, no tile is marked, yet a build would still use some trade. The
  // notice names that trade. Checking `source.type` also narrows the type, so that `source.key`
  // can be read.
  return (
    <>
      {!category && source.type === "trade" ? (
        <Text className="text-[12px] text-muted-foreground">
          {`صنفی انتخاب نشده؛ با نمونه‌های «${SANDBOX_TRADE_LABELS[source.key]}» ساخته می‌شود.`}
        </Text>
      ) : null}
      <View
        accessibilityRole="radiogroup"
        accessibilityLabel="صنف"
        className="flex-row-reverse flex-wrap justify-between gap-y-2"
      >
        {categories.map((one) => (
          <TradeTile
            key={one.id}
            category={one}
            isSelected={one.id === category?.id}
            disabled={disabled}
            onSelect={() => setCategoryId(one.id)}
          />
        ))}
      </View>
    </>
  );
}

type TradeTileProps = {
  category: BusinessCategory;
  isSelected: boolean;
  disabled: boolean;
  onSelect: () => void;
};

/**
 * Two tiles fit in a row: 2 × 48.5% is 97%, and `justify-between` in the parent turns the other 3%
 * into the gap between them. The selection shows in the border, background, icon and font weight
 * as well as in `aria-checked`.
 */
const TradeTile = ({ category, isSelected, disabled, onSelect }: TradeTileProps) => (
  <Pressable
    accessibilityRole="radio"
    accessibilityLabel={category.name}
    aria-checked={isSelected}
    disabled={disabled}
    onPress={withSelection(onSelect)}
    className={cn(
      "min-h-16 w-[48.5%] items-center justify-center gap-1 rounded-xl border px-2 py-2 active:opacity-75",
      isSelected ? "border-accent bg-accent-soft" : "border-border bg-surface-secondary",
    )}
  >
    <BusinessCategoryIcon
      icon={category.icon}
      color={isSelected ? "accentSoftForeground" : "mutedForeground"}
    />
    <Text
      numberOfLines={2}
      className={cn("text-center text-[12px]", isSelected && "font-bold text-accent-soft-foreground")}
    >
      {category.name}
    </Text>
  </Pressable>
);
