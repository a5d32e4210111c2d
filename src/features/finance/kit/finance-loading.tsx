/*
 * Draws placeholder bars in the shape of the content to come, inside one group that carries the
 * label for screen readers. "list" shows a single card of rows, "cards" shows a grid of four small
 * cards, and "hero" shows a large figure with that same grid below it. The bars take no data, so
 * the variant and the row count alone decide the layout.
 */
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Bar, LoadingGroup } from "@/ui/list/skeleton";

type FinanceLoadingProps = {
  variant?: "list" | "cards" | "hero";
  /** Number of rows in the "list" variant. */
  rows?: number;
  accessibilityLabel?: string;
};

/** The loading skeleton of a finance screen or of one of its sections. */
export function FinanceLoading({
  variant = "list",
  rows = 6,
  accessibilityLabel = "در حال بارگذاری",
}: FinanceLoadingProps) {
  return (
    // The "hero" variant has no vertical padding, because most screens that use it have their own.
    <LoadingGroup label={accessibilityLabel} className={cn("gap-3 px-4", variant !== "hero" && "py-3")}>
      {variant === "list" ? <Rows count={rows} /> : null}
      {variant === "hero" ? <Hero /> : null}
      {variant === "list" ? null : <Cards />}
    </LoadingGroup>
  );
}

/**
 * `times(3)` gives [0, 1, 2], and 0 gives an empty list. The indexes can serve as keys because the
 * placeholders are never reordered.
 */
const times = (count: number) => Array.from({ length: count }, (_, index) => index);

/**
 * The last row has no border, as the card's own edge closes it: with 6 rows, rows 0 to 4 get one.
 */
function Rows({ count }: { count: number }) {
  return (
    <View className="overflow-hidden rounded-2xl border border-border bg-surface">
      {times(count).map((row) => (
        <View
          key={row}
          className={cn(
            "flex-row-reverse items-center gap-3 p-3",
            row < count - 1 && "border-b border-separator",
          )}
        >
          <Bar className="size-10 rounded-xl" />
          <View className="flex-1 items-end gap-2.5">
            <Bar className="h-3.5 w-3/5" />
            <Bar className="h-3 w-2/5" />
          </View>
          <Bar className="h-3.5 w-16" />
        </View>
      ))}
    </View>
  );
}

function Hero() {
  return (
    <View className="items-end gap-3 rounded-2xl border border-border bg-surface p-4">
      <Bar className="h-3 w-24" />
      <Bar className="h-8 w-48" />
    </View>
  );
}

/**
 * Two cards of 48.5% take up 97% of a line, so a third wraps and the remaining 3% becomes the gap
 * between the columns. The four cards thus make two lines.
 */
function Cards() {
  return (
    <View className="flex-row-reverse flex-wrap justify-between gap-y-2.5">
      {times(4).map((card) => (
        <View
          key={card}
          className="h-[104px] w-[48.5%] items-end justify-between rounded-2xl border border-border bg-surface p-3"
        >
          <Bar className="h-3 w-16" />
          <Bar className="h-5 w-24" />
        </View>
      ))}
    </View>
  );
}
