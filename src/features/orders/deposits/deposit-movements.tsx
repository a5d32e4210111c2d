/*
 * Renders the history of a receipt as signed amounts, with a link to the order where a movement
 * has one. A tap first resolves the id to a route, which can need a request, and then hands the
 * route to the caller, who does the navigation.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { Pressable, View } from "react-native";
import { formatJalali } from "@/domain/dates/format-jalali";
import { formatOrderNumber } from "@/domain/orders/order-number";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { FieldLabel } from "../money-sheet/fields";
import { SummaryBox } from "../money-sheet/summary-box";
import { fetchSalesInvoice } from "../sales-documents";
import type { DepositMovement } from "./api";

/**
 * Typed by the kinds of movement, so a new kind does not compile until it has a label here.
 */
const KIND_LABELS: Record<DepositMovement["kind"], string> = {
  RECEIVED: "دریافت",
  APPLIED: "خرج در فاکتور",
  REFUNDED: "برگشت به مشتری",
  FORFEITED: "ضبط",
  ADJUSTED: "تعدیل",
};

/** `id` is the id of an order or of its sales invoice. Returns the order's route, or null if it cannot be found. */
async function orderRouteOf(id: number | string): Promise<`/orders/${string}` | null> {
  // An id made only of digits goes straight into the route: 123 gives `/orders/123`. Any other id
  // is looked up as an invoice.
  if (/^[0-9]+$/.test(String(id))) return `/orders/${id}`;
  // A failed request counts as not found, so the tap has no effect and no rejection escapes from
  // the press handler.
  const invoice = await fetchSalesInvoice(String(id)).catch(() => null);
  return invoice?.legacyId ? `/orders/${invoice.legacyId}` : null;
}

type DepositMovementsProps = {
  movements: readonly DepositMovement[];
  formatPrice: (amount: number) => string;
  /**
   * May be called well after the tap, because the lookup is asynchronous. The caller must check
   * that navigating still makes sense.
   */
  onOpenOrder: (route: `/orders/${string}`) => void;
};

/** Lists where the money of a receipt came from and where it went. */
export function DepositMovements({ movements, formatPrice, onOpenOrder }: DepositMovementsProps) {
  if (movements.length === 0) return null;
  // The key joins kind and id, so movements of different kinds may share an id.
  return (
    <>
      <FieldLabel>گردش رسید</FieldLabel>
      <SummaryBox>
        {movements.map((movement) => (
          <Movement
            key={`${movement.kind}:${movement.id}`}
            movement={movement}
            formatPrice={formatPrice}
            onOpenOrder={onOpenOrder}
          />
        ))}
      </SummaryBox>
    </>
  );
}

type MovementProps = Omit<DepositMovementsProps, "movements"> & { movement: DepositMovement };

function Movement({ movement, formatPrice, onOpenOrder }: MovementProps) {
  const { kind, amount, at, methodName, order } = movement;
  // Only received money is shown as positive. An applied amount of 500 is formatted as -500, and
  // so are refunds, forfeits and adjustments.
  const isIn = kind === "RECEIVED";
  const document = kind === "APPLIED" ? "فاکتور فروش" : "سفارش";
  // Stays empty without an order number, and the title then consists of the kind alone.
  const number = order?.orderNumber && `${document} ${formatOrderNumber(order.orderNumber, "fa")}`;
  // Dropping empty parts before joining avoids a stray separator when there is no method name.
  const circumstances = [methodName, formatJalali(at)].filter(Boolean).join(" · ");
  const open = async (id: number | string) => {
    // Comes before the lookup so that the tap is felt at once, even if the route takes a moment.
    haptic.impact();
    const route = await orderRouteOf(id);
    if (route) onOpenOrder(route);
  };
  // Without an order the row is disabled and has neither the link role nor the arrow. Screen
  // readers get the amount without a sign, as the kind already tells the direction.
  return (
    <Pressable
      accessibilityRole={order ? "link" : undefined}
      accessibilityLabel={KIND_LABELS[kind]}
      accessibilityValue={spokenValue("", formatPrice(amount), number, circumstances)}
      disabled={!order}
      onPress={() => order && void open(order.id)}
      className="flex-row-reverse items-center gap-2.5 py-0.5 active:opacity-70"
    >
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="font-num-medium text-[13px]">
          {[KIND_LABELS[kind], number].filter(Boolean).join(" · ")}
        </Text>
        <Text numberOfLines={1} className="font-num text-[12px] text-muted-foreground">
          {circumstances}
        </Text>
      </View>
      <Text className={cn("font-num-bold text-[13px]", isIn ? "text-money-in" : "text-money-out")}>
        {formatPrice(isIn ? amount : -amount)}
      </Text>
      {order ? <Icon as={ChevronLeft} size={ICON_SIZE.xs} color="mutedForeground" /> : null}
    </Pressable>
  );
}
