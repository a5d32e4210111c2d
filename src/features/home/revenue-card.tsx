/*
 * Draws the card with today's sales, the number of orders and a small chart of recent days. The
 * figures come in as props, and tapping the card opens the orders, provided the user may see them.
 */
import { Pressable, View } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import type { DashboardStats } from "@/domain/home/dashboard-stats";
import { faNumber } from "@/domain/text/fa-number";
import { usePriceFormatter } from "@/money/price-formatter";
import { PriceText } from "@/money/price-text";
import { withImpact } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { openOrders } from "./follow-action";
import { Sparkline } from "./sparkline";

type RevenueCardProps = {
  /**
   * Never null here, so the parent has to check for missing revenue before rendering the card.
   */
  revenue: NonNullable<DashboardStats["revenue"]>;
  recentOrders: DashboardStats["recentOrders"];
};

/** Today's sales, with a line chart of the last few days. */
export function RevenueCard({ revenue, recentOrders }: RevenueCardProps) {
  // An undefined order count leaves its line out, whereas 0 shows a sentence saying no order has
  // come in yet. Null days are dropped from the chart but still counted in its caption: 7 entries
  // with 2 nulls plot 5 points under a caption of 7 days.
  const { today, ordersToday, series = [] } = revenue;
  const { formatPrice } = usePriceFormatter();
  const { colors } = useTheme();
  // Without access the card still shows its figures, but it is disabled and isn't announced as a
  // button.
  const canOpenOrders = useRouteAccess().canOpen("(tabs)/orders");
  return (
    <Pressable
      accessibilityRole={canOpenOrders ? "button" : undefined}
      disabled={!canOpenOrders}
      onPress={withImpact(() => openOrders(recentOrders))}
      className="flex-row-reverse flex-wrap items-center justify-between gap-3 rounded-2xl border border-border bg-surface p-4 active:opacity-80"
    >
      {/* The chart wraps below a long amount, whose digits must not break across lines. */}
      <View>
        <Text className="text-[13px] text-muted-foreground">فروش امروز</Text>
        <PriceText className="text-[24px]">{formatPrice(today, null, { fallback: "—" })}</PriceText>
        {ordersToday === undefined ? null : (
          <Text className="font-num text-[13px] text-muted-foreground">
            {ordersToday > 0 ? `${faNumber(ordersToday)} سفارش` : "هنوز سفارشی نرسیده است"}
          </Text>
        )}
      </View>
      <Sparkline
        data={series.filter((sales) => sales !== null)}
        color={colors.accent}
        caption={`${faNumber(series.length)} روز اخیر`}
        captionColor={colors.mutedForeground}
      />
    </Pressable>
  );
}
