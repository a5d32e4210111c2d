/*
 * Shows a notice while the sell-flow store holds an exchange, and renders nothing otherwise. The
 * exchange is read straight from that store, so the notice disappears as soon as a cancellation
 * clears it there. The button starts the cancellation without waiting for it. If the exchange's
 * result cannot be determined, the cancellation shows its own toast and the notice stays.
 */
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import { Pressable, View } from "react-native";
import { formatOrderNumber } from "@/domain/orders/order-number";
import { faNumber } from "@/domain/text/fa-number";
import { useBranchName } from "@/records/branches/use-branch-name";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useSellFlowStore } from "../store";
import { cancelExchange } from "./cancel-exchange";

/** Shows how many products are returned in an exchange and from which invoice. Lets the user cancel the exchange. */
export function ExchangeBanner() {
  const exchange = useSellFlowStore((sale) => sale.exchange);
  // This hook runs before the early return because React needs the same hooks on every render, so
  // the exchange may still be null here.
  const branchName = useBranchName(exchange?.branchId);
  const { isDark } = useTheme();
  if (!exchange) return null;
  // Adds up pieces, not lines: lines of 2 and 1 show 3.
  const count = faNumber(exchange.lines.reduce((sum, { quantity }) => sum + quantity, 0));
  const stock = branchName ? ` از موجودی «${branchName}»` : "";
  return (
    <View className="flex-row-reverse items-center gap-2.5 rounded-2xl border border-border bg-accent-soft px-3 py-2.5">
      <Icon as={ArrowLeftRight} size={ICON_SIZE.sm} color="accentSoftForeground" />
      <Text numberOfLines={4} className="flex-1 font-num text-[13px] text-accent-soft-foreground">
        {`تعویض فاکتور ${formatOrderNumber(exchange.originNumber, "fa")}: ${count} کالا برمی‌گردد؛ کالای جایگزین را${stock} انتخاب کنید.`}
      </Text>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="لغو تعویض"
        hitSlop={8}
        onPress={() => void cancelExchange()}
        className="active:opacity-60"
      >
        <Text className={cn("font-medium text-[13px]", isDark ? "text-link" : "text-accent")}>لغو</Text>
      </Pressable>
    </View>
  );
}
