/*
 * Draws the aging report's buckets as one stacked bar with a pressable row for each bucket below
 * it. The buckets come in with amounts and shares already computed, and the selection belongs to
 * the parent. A press only reports the new selection through `onSelect`. Bar and rows take their
 * colours from the same two sources, `colorClass` and `STRENGTH`, so a segment can be matched to
 * its row.
 */
import Check from "lucide-react-native/icons/check";
import { Pressable, StyleSheet, View } from "react-native";
import type { AgingBucketCode } from "@/domain/accounting/codes";
import { Amount, useSpokenAmount } from "@/money/amount";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { FinanceCardGroup, FinanceSection } from "../../kit/section";
import { formatShare } from "../kit/shares";
import type { AgingBucket } from "./aging";
import type { AgingSideTexts } from "./aging-sides";

/** Opacity of a bucket's colour: the longer overdue, the stronger. `CURRENT` has its own colour. */
const STRENGTH: Record<AgingBucketCode, number> = {
  CURRENT: 1,
  D1_30: 0.4,
  D31_60: 0.6,
  D61_90: 0.8,
  D90_PLUS: 1,
};
/**
 * Overdue buckets share one colour and differ only in opacity, so a new bucket code also needs an
 * entry in `STRENGTH`.
 */
const colorClass = (bucket: AgingBucketCode) => (bucket === "CURRENT" ? "bg-accent" : "bg-warning");

type AgingBucketsProps = {
  buckets: readonly AgingBucket[];
  day: string;
  texts: AgingSideTexts;
  /**
   * Null means that no bucket is selected and the list of parties is unfiltered.
   */
  selected: AgingBucketCode | null;
  onSelect: (bucket: AgingBucketCode | null) => void;
};

/** The open amounts by age. Pressing a bucket filters the list of parties. */
export function AgingBuckets({ buckets, day, texts, selected, onSelect }: AgingBucketsProps) {
  // Pressing a row selects its bucket, and pressing the selected row again sends null, which
  // removes the filter. With D31_60 selected, a press on D31_60 gives null and a press on D1_30
  // gives D1_30.
  return (
    <FinanceSection title="بر اساس سررسید" subtitle={`تا ${day}`}>
      <FinanceCardGroup>
        <StackedBar buckets={buckets} selected={selected} />
        {buckets.map((bucket) => (
          <BucketRow
            key={bucket.key}
            bucket={bucket}
            texts={texts}
            isSelected={bucket.key === selected}
            onPress={withSelection(() => onSelect(bucket.key === selected ? null : bucket.key))}
          />
        ))}
      </FinanceCardGroup>
    </FinanceSection>
  );
}

function StackedBar({ buckets, selected }: Pick<AgingBucketsProps, "buckets" | "selected">) {
  // Each share is used directly as the flex value, so shares of 0.5, 0.3 and 0.2 divide the bar in
  // that ratio. Empty buckets are removed first, because even a segment without width would add a
  // gap. A selection fades the other segments to 0.25, while the selected one keeps its normal
  // strength. The bar is hidden from screen readers, since the rows give the same figures.
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      className="mx-4 mt-4 mb-2 h-3 flex-row-reverse gap-0.5 overflow-hidden rounded-full"
    >
      {buckets
        .filter(({ share }) => share > 0)
        .map(({ key, share }) => (
          <View
            key={key}
            className={colorClass(key)}
            style={{ flex: share, opacity: selected && selected !== key ? 0.25 : STRENGTH[key] }}
          />
        ))}
    </View>
  );
}

type BucketRowProps = {
  bucket: AgingBucket;
  texts: AgingSideTexts;
  /**
   * True for at most one row, as the parent compares each key with a single selected code.
   */
  isSelected: boolean;
  onPress: () => void;
};

function BucketRow({ bucket, texts, isSelected, onPress }: BucketRowProps) {
  const { key, label, amount, share } = bucket;
  // An empty bucket keeps its row but cannot be pressed, as its list of parties would be empty. It
  // also loses its share, its hint and the coloured amount. `agingBuckets` raises negative amounts
  // to 0, so a bucket with a net credit counts as empty too.
  const hasAmount = amount > 0;
  const spokenAmount = useSpokenAmount();
  // Only `CURRENT` is not yet due. The other buckets share one text, and their label tells how
  // long they are overdue.
  const age = key === "CURRENT" ? "هنوز سررسید نشده" : "از سررسید گذشته";
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${label}، ${formatShare(share)}`}
      accessibilityValue={spokenValue(label, spokenAmount({ value: amount, tone: "plain", compact: true }))}
      accessibilityHint={hasAmount ? "نمایش اشخاص این بازه" : undefined}
      aria-selected={isSelected}
      aria-disabled={!hasAmount}
      disabled={!hasAmount}
      onPress={onPress}
      className={cn(
        "min-h-14 flex-row-reverse items-center gap-3 border-separator px-4 py-2 active:opacity-80",
        isSelected && "bg-accent-soft",
        !hasAmount && "opacity-55",
      )}
      style={HAIRLINE_ABOVE}
    >
      <View className={cn("size-2.5 rounded-full", colorClass(key))} style={{ opacity: STRENGTH[key] }} />
      <View className="min-w-0 flex-1">
        <Text
          numberOfLines={1}
          className={cn("font-num-medium", isSelected && "text-accent-soft-foreground")}
        >
          {label}
        </Text>
        <Text className="text-[12px] text-muted-foreground">
          {hasAmount ? `${age} · ${formatShare(share)}` : age}
        </Text>
      </View>
      {isSelected ? <Icon as={Check} size={ICON_SIZE.sm} color="accentSoftForeground" /> : null}
      <Amount
        value={amount}
        tone={hasAmount ? texts.tone : "neutral"}
        label={hasAmount ? texts.label : undefined}
        size="sm"
        align="left"
        compact
      />
    </Pressable>
  );
}

/**
 * Built once at module level, so the rows do not create a new style object on each render.
 */
const HAIRLINE_ABOVE = { borderTopWidth: StyleSheet.hairlineWidth };
