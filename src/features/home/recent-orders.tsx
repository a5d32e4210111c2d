/*
 * Lists the latest orders on the home tab, each with its customer, size, age, price and a coloured
 * status chip. The orders arrive as a prop, so nothing is fetched here. Tapping a row opens that
 * order, and the section's link to all orders appears only for users who may open the orders tab.
 * Label and colour are looked up separately from the status, each with its own fallback for an
 * unknown one.
 */
import { useRouter } from "expo-router";
import { Pressable, View } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import { eventAge } from "@/domain/home/ages";
import type { DashboardRecentOrder } from "@/domain/home/dashboard-stats";
import { orderStatusLabels } from "@/domain/orders/status";
import { faNumber } from "@/domain/text/fa-number";
import { usePriceFormatter } from "@/money/price-formatter";
import { PriceText } from "@/money/price-text";
import { withImpact } from "@/ui/haptic";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import type { ThemeRole } from "@/ui/theme/theme-colors";
import { useTheme } from "@/ui/theme/use-theme";
import { openOrders } from "./follow-action";
import { Hairline, HomeCard, HomeSection } from "./home-section";

const ORDER_STATUS_TONES: Record<string, ThemeRole> = {
  DRAFT: "mutedForeground",
  PENDING: "warning",
  CONFIRMED: "link",
  SHIPPED: "link",
  COMPLETED: "success",
  CANCELLED: "danger",
};
/**
 * Appended to a colour as its alpha digits: hexadecimal 1A is 26 of 255, about 10% opacity. This
 * works only while the theme colours are six-digit hex strings.
 */
const FAINT = "1A";

export function RecentOrders({ orders }: { orders: DashboardRecentOrder[] }) {
  const canOpenOrders = useRouteAccess().canOpen("(tabs)/orders");
  return (
    <HomeSection
      title="سفارش‌های اخیر"
      action={canOpenOrders ? { label: "همه", onPress: () => openOrders(orders) } : undefined}
    >
      <HomeCard>
        {orders.length === 0 ? (
          <Text className="px-4 py-6 text-center text-[13px] text-muted-foreground">
            سفارشی برای نمایش نیست
          </Text>
        ) : (
          orders.map((order, index) => (
            <RecentOrderRow key={order.id} order={order} index={index} length={orders.length} />
          ))
        )}
      </HomeCard>
    </HomeSection>
  );
}

/**
 * Index and length serve only to place the divider: with three orders it follows rows 0 and 1 but
 * not row 2.
 */
type RecentOrderRowProps = { order: DashboardRecentOrder; index: number; length: number };

function RecentOrderRow({ order, index, length }: RecentOrderRowProps) {
  const router = useRouter();
  const { formatPrice } = usePriceFormatter();
  const { id, status, itemsCount, createdAt, total } = order;
  // Uses || rather than ??, so an empty name is shown as a guest too, not just a missing one.
  const customer = order.customer || "مشتری مهمان";
  const facts = `${faNumber(itemsCount)} کالا • ${eventAge(createdAt)}`;
  const price = formatPrice(total, null, { fallback: "—" });
  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={customer}
        accessibilityValue={spokenValue(customer, price, statusLabel(status), facts)}
        onPress={withImpact(() => router.push(`/orders/${id}`))}
        className="flex-row-reverse items-center justify-between gap-3 px-4 py-3 active:opacity-70"
      >
        <View className="min-w-0 flex-1">
          <Text numberOfLines={1} className="font-medium">
            {customer}
          </Text>
          <Text numberOfLines={1} className="font-num text-[12px] text-muted-foreground">
            {facts}
          </Text>
        </View>
        <View className="items-start gap-1">
          <PriceText>{price}</PriceText>
          <StatusChip status={status} />
        </View>
      </Pressable>
      {index < length - 1 ? <Hairline /> : null}
    </>
  );
}

/**
 * The cast allows lookup by any string, so a status without a label gives undefined and falls back
 * to the text for "unknown". Defined below its first use, which works because rows call it only
 * when they render.
 */
const statusLabel = (status: string) =>
  (orderStatusLabels as Record<string, string | undefined>)[status] ?? "نامشخص";

function StatusChip({ status }: { status: string }) {
  const { colors } = useTheme();
  // Checking for an own key keeps inherited names such as "constructor" from being taken for a
  // tone. A status missing from the table gets the muted colour.
  const tone = Object.hasOwn(ORDER_STATUS_TONES, status) ? ORDER_STATUS_TONES[status] : "mutedForeground";
  return (
    <View className="rounded-full px-2.5 py-0.5" style={{ backgroundColor: `${colors[tone]}${FAINT}` }}>
      <Text
        className="font-medium text-[12px] leading-[18px]"
        // The yellow for warnings is hard to read as text.
        style={{ color: colors[tone === "warning" ? "warningText" : tone] }}
      >
        {statusLabel(status)}
      </Text>
    </View>
  );
}
