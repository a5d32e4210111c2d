/*
 * Renders an order as a receipt of fixed width: shop and order number at the top, then the items,
 * the totals, the tracking code and a footer. Amounts and flags come ready from the order view,
 * and the texts for items, price steps, due date and status come from the shared receipt text
 * helpers. The components here mainly decide which lines appear. A line without a value is left
 * out, so the receipt has no empty labels.
 */
import { View } from "react-native";
import { formatJalali } from "@/domain/dates/format-jalali";
import { formatOrderNumber } from "@/domain/orders/order-number";
import type { OrderDetail } from "@/domain/orders/records";
import { STOREFRONT_BASE_DOMAIN } from "@/domain/sandbox/site-address";
import { faNumber } from "@/domain/text/fa-number";
import { isolateLtr } from "@/domain/text/persian";
import { amountInWords } from "@/domain/text/words";
import { useVariantAttributes } from "@/features/inventory/variant-lookup";
import { useMoneyDisplay } from "@/money/money-display";
import { Text as AppText, type TextProps } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { ItemPicture } from "./items-card";
import { receiptDueDate, receiptItems, receiptSteps, statusLine } from "./receipt-text";
import type { OrderView } from "./use-order-view";

/**
 * The width is a constant and does not follow the screen, so that line breaks and proportions are
 * the same on every phone.
 */
export const RECEIPT_WIDTH = 360;

/** The receipt is a picture for the customer, so it ignores the font size that is set on this phone. */
const Text = (props: TextProps) => <AppText allowFontScaling={false} {...props} />;

/**
 * Taking the fields from `OrderView` keeps their types in step with the view. The shop name is
 * separate and optional, because the view does not supply it here.
 */
type OrderReceiptCardProps = Pick<
  OrderView,
  "order" | "total" | "formatPrice" | "paidAmount" | "remainingAmount" | "owed" | "isHeld" | "isTaxInPrices"
> & { shopName?: string };

/** The receipt that a customer gets as a picture. */
export function OrderReceiptCard(props: OrderReceiptCardProps) {
  const { order, formatPrice, shopName = "" } = props;
  // A name that consists only of spaces becomes empty, and then both the title and the issuer line
  // in the footer are left out.
  const shop = shopName.trim();
  // The hook is called once for all items, and its result goes to `receiptItems` as a whole.
  // Calling it inside the loop over the items would break the rules of hooks if their number
  // changed.
  const attributes = useVariantAttributes(order.items.map(({ variant }) => variant));
  return (
    <View className="gap-4 border border-border bg-surface p-5" style={{ width: RECEIPT_WIDTH }}>
      <Header order={order} shop={shop} />
      <Divider />
      <View className="gap-3">
        {receiptItems(order, attributes).map((item) => (
          <Item key={item.id} item={item} formatPrice={formatPrice} />
        ))}
      </View>
      <Divider />
      <Totals {...props} />
      <Tracking shipment={order.shipments[0]} />
      <View className="pt-1">
        {shop ? (
          <Text className="text-center text-[12px] text-muted-foreground">{`صادرشده توسط ${shop}`}</Text>
        ) : null}
        <Text className="text-center text-[11px] text-muted-foreground">
          {`ساخته‌شده با پارمل — ${isolateLtr(STOREFRONT_BASE_DOMAIN)}`}
        </Text>
      </View>
    </View>
  );
}

const Divider = () => <View className="h-px bg-separator" />;

function Header({ order, shop }: { order: OrderDetail; shop: string }) {
  // Only the shop name depends on the theme here: it uses the accent colour in light mode and the
  // normal text colour in dark mode.
  const { isDark } = useTheme();
  return (
    <View className="gap-0.5">
      {shop ? (
        <Text className={`text-center font-bold text-[20px] ${isDark ? "text-foreground" : "text-accent"}`}>
          {shop}
        </Text>
      ) : null}
      <Text className="text-center font-num-medium text-[15px]">
        {`رسید سفارش ${formatOrderNumber(order.orderNumber, "fa")}`}
      </Text>
      <Text className="text-center font-num text-[12px] text-muted-foreground">
        {formatJalali(order.createdAt)}
      </Text>
      <Text className="text-center text-[12px] text-muted-foreground">{statusLine(order)}</Text>
    </View>
  );
}

/**
 * Derived from what `receiptItems` returns, so a change to that helper shows up here as a type
 * error.
 */
type ItemProps = {
  item: ReturnType<typeof receiptItems>[number];
  formatPrice: OrderReceiptCardProps["formatPrice"];
};

function Item({ item, formatPrice }: ItemProps) {
  // `subtotal` is taken from the item and not calculated from quantity and unit price, so the line
  // shows the amount that the order has recorded. `variant` may be missing, in which case there is
  // no picture address.
  const { id, name, kind, quantity, unitPrice, subtotal, variant } = item;
  return (
    <View className="flex-row-reverse items-center gap-2.5">
      <ItemPicture id={id} imageUrl={variant?.product?.imageUrl} size={36} isForCapture />
      <View className="min-w-0 flex-1">
        <Text numberOfLines={2} className="font-medium text-[13px]">
          {name}
        </Text>
        {kind ? <Text className="text-[11px] text-muted-foreground">{kind}</Text> : null}
        <Text className="font-num text-[11px] text-muted-foreground">
          {`${faNumber(quantity)} × ${formatPrice(unitPrice)}`}
        </Text>
      </View>
      <Text className="font-num-medium text-[13px] text-left">{formatPrice(subtotal)}</Text>
    </View>
  );
}

/**
 * Rows run from the item sum through the price steps to the total, then to what was paid and what
 * is left. With a subtotal of 100, a discount of 10 and shipping of 10 the total is 100; after a
 * payment of 30 the last amount is 70. The remainder depends on `owed`, not on the number itself,
 * so a cancelled order or one marked PAID or REFUNDED shows none, whatever its payments add up to.
 */
function Totals(props: OrderReceiptCardProps) {
  const { order, total, formatPrice, paidAmount, remainingAmount, owed, isTaxInPrices } = props;
  const { labelOf } = useMoneyDisplay();
  // The words use the label of the order's own currency. If there are none, the line is omitted.
  const words = amountInWords(total, labelOf(order.currencyCode));
  // Gets all props, not just the order, because the due date line also depends on how the order
  // stands. No result means no row.
  const due = receiptDueDate(props);
  return (
    <View className="gap-1.5">
      <Row label="جمع اقلام" value={formatPrice(order.subtotal)} />
      {receiptSteps(props).map(({ key, label, value, isOff }) => (
        <Row key={key} label={label} value={value} tone={isOff ? "text-money-in" : undefined} />
      ))}
      <View className="flex-row-reverse items-center justify-between gap-3 pt-1">
        <Text className="font-bold text-[16px]">مبلغ کل</Text>
        <Text className="font-num-bold text-[18px] text-money-in">{formatPrice(total)}</Text>
      </View>
      {words ? <Text className="text-[12px] text-muted-foreground">{words}</Text> : null}
      {isTaxInPrices ? (
        <Text className="font-num text-[12px] text-muted-foreground">
          {`شامل ${formatPrice(order.taxAmount)} مالیات`}
        </Text>
      ) : null}
      {paidAmount > 0 ? <Row label="پرداخت‌شده" value={formatPrice(paidAmount)} /> : null}
      {owed ? <Row label="مانده" value={formatPrice(remainingAmount)} tone="text-money-out" /> : null}
      {due ? <Row label={due.label} value={due.day} /> : null}
    </View>
  );
}

/**
 * `tone` is a class name for the value only; the label stays muted. Callers use it to set
 * discounts and open amounts apart from ordinary rows.
 */
function Row({ label, value, tone = "text-foreground" }: { label: string; value: string; tone?: string }) {
  return (
    <View className="flex-row-reverse items-center justify-between gap-3">
      <Text className="shrink text-[13px] text-muted-foreground">{label}</Text>
      <Text className={`font-num-medium text-[13px] text-left ${tone}`}>{value}</Text>
    </View>
  );
}

/**
 * Receives the first shipment of the order, or undefined if there are none. The codes of further
 * shipments are not on the receipt.
 */
function Tracking({ shipment }: { shipment: OrderDetail["shipments"][number] | undefined }) {
  // A missing or empty code removes the divider too, so the footer does not follow a stray line.
  if (!shipment?.trackingCode) return null;
  // The provider is optional: code RB1 stands alone without one and is joined to the provider's
  // name by a dot with one. The whole text is isolated as left-to-right, because it stands in a
  // right-to-left receipt.
  const { trackingCode, trackingProvider } = shipment;
  return (
    <>
      <Divider />
      <Row
        label="کد رهگیری"
        value={isolateLtr(trackingProvider ? `${trackingCode} · ${trackingProvider}` : trackingCode)}
      />
    </>
  );
}
