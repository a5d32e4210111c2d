/*
 * Draws a home row that sums up overdue deposit orders and opens the list of open balances
 * filtered to them. Both figures come from the totals in the query result, not from counting rows
 * here. The row takes up no space unless at least one order is overdue.
 */
import { useRouter } from "expo-router";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { Pressable, View } from "react-native";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit-labels";
import { faNumber } from "@/domain/text/fa-number";
import { useOpenBalances } from "@/features/orders/balances/api";
import { usePriceFormatter } from "@/money/price-formatter";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";

/**
 * One minute: within it, data already fetched counts as fresh, so mounting the row again doesn't
 * trigger another request.
 */
const FRESH_MS = 60_000;

/**
 * Exported so that other components can read the same figures with the same filters, and can hold
 * the request back by passing false.
 */
export const useOverdueDeposits = (enabled = true) =>
  useOpenBalances({ overdueOnly: true }, { kinds: ["DEPOSIT_ORDER"], staleTime: FRESH_MS, enabled });

/** Shows how many deposit orders are overdue, and the total that is still to be collected for them. */
export function OverdueDepositsRow() {
  const router = useRouter();
  const { formatPrice } = usePriceFormatter();
  const { data } = useOverdueDeposits();
  const { overdueCount = 0, remaining = 0 } = data?.totals?.byKind?.DEPOSIT_ORDER ?? {};
  // Covers loading and a failure without data as well as a count of zero, since missing totals
  // fall back to 0. Negating the comparison also hides the row for a null count, which the default
  // above doesn't replace.
  if (!(overdueCount > 0)) return null;
  const title = `${faNumber(overdueCount)} بیعانهٔ موعدگذشته`;
  const rest = `${DEPOSIT_LABELS.remaining} ${formatPrice(remaining)}`;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      accessibilityValue={spokenValue("", rest)}
      onPress={withImpact(() =>
        router.push({ pathname: "/orders/open-balances", params: { overdue: "1", kind: "DEPOSIT_ORDER" } }),
      )}
      className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-4 active:opacity-70"
    >
      <View className="size-10 items-center justify-center rounded-xl bg-surface-secondary">
        <Icon as={TriangleAlert} color="warningText" />
      </View>
      <View className="min-w-0 flex-1">
        <Text className="font-num-medium">{title}</Text>
        <Text className="font-num text-[12px] text-muted-foreground">
          {`${rest} — ${DEPOSIT_LABELS.collectRemaining}`}
        </Text>
      </View>
      <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
    </Pressable>
  );
}
