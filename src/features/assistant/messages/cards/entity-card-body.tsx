/*
 * Draws the fields of a record card, with one layout per entity type chosen from a table. Optional
 * values arrive untyped, so the layouts pass them through small guards: `textOf` lets through only
 * non-empty strings, and `hasField` rejects only undefined. The badge helpers for text, counts and
 * inactive records apply such checks themselves and draw nothing when a value does not qualify, so
 * a layout can list them without conditions.
 */
import { type ReactNode, useState } from "react";
import { View } from "react-native";
import type { CardEntityType, CardItem } from "@/domain/assistant/card-data";
import { formatOrderNumber } from "@/domain/orders/order-number";
import { orderStatusLabels, paymentStatusLabels, statusLabel } from "@/domain/orders/status";
import { isolateLtr } from "@/domain/text/persian";
import { useMoneyDisplay } from "@/money/money-display";
import { CachedProductImage } from "@/records/products/cached-product-image";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { formatPrice, toPersianNumber } from "./card-values";
import { SimpleBadge } from "./simple-badge";

/**
 * Only `ProductBody` reads `compact`; the other layouts are the same in a strip as at full width.
 */
type BodyProps = { data: CardItem; compact: boolean };

/** Shows a record's main fields. All but `id` and `name` may be missing, and any may have an unexpected type. */
export function EntityCardBody({ type, ...props }: BodyProps & { type: CardEntityType }) {
  // A type without a layout draws nothing. The own-property check also keeps an inherited name
  // such as `constructor` from being rendered as a component.
  const Body = Object.hasOwn(BODIES, type) ? BODIES[type] : null;
  return Body && <Body {...props} />;
}

/**
 * Numbers fail this check too: a barcode of 123 gives null and its line is left out, while "123"
 * is shown.
 */
const textOf = (value: unknown) => (typeof value === "string" && value !== "" ? value : null);
/** Whether to show a total or count. Null is shown as zero; only a missing field is left out. */
const hasField = (value: unknown) => value !== undefined;

function ProductBody({ data, compact }: BodyProps) {
  // Remembers a failed load until the card unmounts, so the broken picture's frame disappears and
  // is not tried again.
  const [hasNoPicture, setHasNoPicture] = useState(false);
  const picture = compact || hasNoPicture ? null : textOf(data.thumbUrl);
  // A missing discount becomes NaN, and `NaN > 0` is false, so it needs no check of its own. The
  // text "15" becomes 15 and shows the badge.
  const discount = Number(data.discount);
  return (
    <>
      {picture ? (
        <View className="size-[72px] self-end overflow-hidden rounded-xl bg-surface-secondary">
          <CachedProductImage
            uri={picture}
            contentFit="contain"
            style={PICTURE}
            onError={() => setHasNoPicture(true)}
          />
        </View>
      ) : null}
      <Title lines={2}>{data.name}</Title>
      {Number(data.price) > 0 ? (
        <Amount>{formatPrice(data.price, data.currency, data.currencyCode)}</Amount>
      ) : null}
      <Badges>
        <TextBadge text={data.category} />
        <TextBadge variant="outline" text={data.unit} />
        {discount > 0 ? (
          <SimpleBadge variant="destructive">{`${toPersianNumber(data.discount)}٪ تخفیف`}</SimpleBadge>
        ) : null}
        <InactiveBadge active={data.active} />
      </Badges>
      {textOf(data.barcode) ? <Line>{`بارکد: ${toPersianNumber(data.barcode)}`}</Line> : null}
    </>
  );
}

/**
 * Matches the `size-[72px]` frame around the picture; change both together.
 */
const PICTURE = { width: 72, height: 72 };

const CategoryBody = ({ data }: BodyProps) => (
  <>
    <Title large>{data.name}</Title>
    <Badges>
      {textOf(data.parentCategory) ? <SimpleBadge>{`زیرمجموعه: ${data.parentCategory}`}</SimpleBadge> : null}
      <CountBadge count={data.productCount} noun="محصول" />
      <InactiveBadge active={data.active} />
    </Badges>
  </>
);

const UnitBody = ({ data }: BodyProps) => (
  <>
    <TitleWithSymbol data={data} />
    {textOf(data.type) ? <Line>{`نوع: ${data.type}`}</Line> : null}
  </>
);

const CurrencyBody = ({ data }: BodyProps) => (
  <>
    <TitleWithSymbol data={data} />
    {textOf(data.code) ? <Line>{`کد: ${isolateLtr(String(data.code))}`}</Line> : null}
  </>
);

/**
 * Gives null for a missing, empty or non-text code without calling `statusLabel`, and `TextBadge`
 * then draws nothing.
 */
const labelOf = (labels: Parameters<typeof statusLabel>[0], code: unknown) =>
  textOf(code) && statusLabel(labels, textOf(code));

/**
 * An order with a total of 0 still shows its amount, unlike a product, whose price must be above
 * zero.
 */
const OrderBody = ({ data }: BodyProps) => (
  <>
    <Title>{`سفارش ${formatOrderNumber(textOf(data.orderNumber), "fa")}`}</Title>
    {hasField(data.total) ? (
      <Amount>{formatPrice(data.total, data.currency, data.currencyCode)}</Amount>
    ) : null}
    <Badges>
      <TextBadge text={labelOf(orderStatusLabels, data.status)} />
      <TextBadge variant="outline" text={labelOf(paymentStatusLabels, data.paymentStatus)} />
      <CountBadge count={data.itemsCount} noun="قلم" />
    </Badges>
    {textOf(data.customerName) ? <Line>{`مشتری: ${data.customerName}`}</Line> : null}
  </>
);

const CustomerBody = ({ data }: BodyProps) => (
  <>
    <Title>{data.name}</Title>
    <Badges>
      {textOf(data.mobile) ? <SimpleBadge>{isolateLtr(String(data.mobile))}</SimpleBadge> : null}
      <CountBadge count={data.orderCount} noun="سفارش" />
    </Badges>
    {textOf(data.email) ? <Line>{String(data.email)}</Line> : null}
    {hasField(data.totalSpent) ? <TotalSpent amount={data.totalSpent} /> : null}
  </>
);

/**
 * The `Record` type makes the compiler demand a layout for each entity type, so a new type cannot
 * be forgotten here.
 */
const BODIES: Record<CardEntityType, (props: BodyProps) => ReactNode> = {
  product: ProductBody,
  category: CategoryBody,
  unit: UnitBody,
  currency: CurrencyBody,
  order: OrderBody,
  customer: CustomerBody,
};

/** Unlike the other amounts, a customer's total has no currency field, because it is in the business's currency. */
function TotalSpent({ amount }: { amount: unknown }) {
  // A hook may not be called conditionally, and the customer layout shows the total only if the
  // field exists; hence a component of its own.
  const { format } = useMoneyDisplay();
  return <Line>{`مجموع خرید: ${format(Number(amount ?? 0))}`}</Line>;
}

type TitleProps = { children: string; large?: boolean; lines?: number };

const Title = ({ children, large = false, lines = 1 }: TitleProps) => (
  <Text numberOfLines={lines} className={cn("shrink font-bold", large ? "text-[16px]" : "text-[15px]")}>
    {children}
  </Text>
);

const TitleWithSymbol = ({ data }: { data: CardItem }) => (
  <View className="flex-row-reverse items-center gap-2">
    <Title large>{data.name}</Title>
    <SimpleBadge variant="accent">{textOf(data.symbol) ?? ""}</SimpleBadge>
  </View>
);

/**
 * A component rather than a plain style, because the colour depends on the theme hook.
 */
function Amount({ children }: { children: string }) {
  const { isDark } = useTheme();
  return (
    <Text className={cn("font-bold text-[15px]", isDark ? "text-link" : "text-accent")}>{children}</Text>
  );
}

const Badges = ({ children }: { children: ReactNode }) => (
  <View className="flex-row-reverse flex-wrap gap-1.5">{children}</View>
);

const TextBadge = ({ text, variant = "secondary" }: { text: unknown; variant?: "secondary" | "outline" }) =>
  textOf(text) ? <SimpleBadge variant={variant}>{String(text)}</SimpleBadge> : null;

/**
 * A count of 0 gets a badge, and so does null, which `toPersianNumber` turns into "۰".
 */
const CountBadge = ({ count, noun }: { count: unknown; noun: string }) =>
  hasField(count) ? <SimpleBadge variant="outline">{`${toPersianNumber(count)} ${noun}`}</SimpleBadge> : null;

/**
 * Only an exact `false` counts. A missing or null field shows no badge, so an incomplete record is
 * not labelled inactive.
 */
const InactiveBadge = ({ active }: { active: unknown }) =>
  active === false ? <SimpleBadge variant="secondary">غیرفعال</SimpleBadge> : null;

const Line = ({ children }: { children: string }) => (
  <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
    {children}
  </Text>
);
