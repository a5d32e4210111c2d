import { useRouter } from "expo-router";
import { useState } from "react";
import { ActivityIndicator } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { ContactPanel, OpenCart, PanelCheckoutLink, PanelCustomer } from "@/domain/inbox/records";
import { orderStatusLabels } from "@/domain/orders/status";
import { faDigits } from "@/domain/spreadsheet/cell-text";
import { faNumber } from "@/domain/text/fa-number";
import { isolateLtr } from "@/domain/text/persian";
import { usePriceFormatter } from "@/money/price-formatter";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { amountText } from "../amount-text";
import { useContactPanel } from "../inbox-queries";
import { CHANNEL_LABELS } from "../texts";
import { formatListTime } from "../times";
import { InboxSheet } from "./inbox-sheet";
import { LinkRow, Row, Section } from "./rows";

type ContactSheetProps = { conversationId: number; isOpen: boolean; onClose: () => void };

/** The contact of a conversation, and what the shop knows about this customer. */
export function ContactSheet({ conversationId, isOpen, onClose }: ContactSheetProps) {
  const { colors } = useTheme();
  const { data, isPending, error } = useContactPanel(conversationId, isOpen);
  return (
    <InboxSheet isOpen={isOpen} onClose={onClose} title="مشتری">
      {isPending ? (
        <ActivityIndicator color={colors.link} />
      ) : !data ? (
        <Text className="py-8 text-center text-muted-foreground">
          {getUserFacingErrorMessage(error, "اطلاعات مشتری بارگذاری نشد")}
        </Text>
      ) : (
        <PanelBody panel={data} onClose={onClose} />
      )}
    </InboxSheet>
  );
}

const VIA_LABELS: Readonly<Record<string, string>> = {
  STOREFRONT_SESSION: "ورود با کد در فروشگاه آنلاین",
  SALE_BOT_PROFILE: "موبایل تأییدشده در ربات فروش",
  PARTY: "پرونده مشتری",
};

function PanelBody({ panel, onClose }: { panel: ContactPanel; onClose: () => void }) {
  const [now] = useState(() => Date.now());
  const { contact, party, customer, checkoutLinks } = panel;
  const { displayName, username, channelKind, blocked } = contact;
  const linked = party ?? customer;
  const via = party ? null : customer?.via;
  return (
    <>
      <Section title="در گفتگو">
        <Row
          label={displayName || (username ? isolateLtr(`@${username}`) : "مشتری")}
          value={CHANNEL_LABELS[channelKind] ?? ""}
        />
        {username ? <Row label="نام کاربری" value={`@${username}`} ltr /> : null}
        <Row label="مشتری فروشگاه" value={linked ? "وصل شده" : "هنوز به مشتری فروشگاه وصل نشده"} />
        {blocked ? <Row label="وضعیت" value="دریافت پیام را بسته است" /> : null}
      </Section>
      {linked ? <CustomerSections customer={linked} via={via} onClose={onClose} /> : null}
      {checkoutLinks.length > 0 ? (
        <Section title="لینک‌های خرید این گفتگو">
          {checkoutLinks.map((link) => (
            <Row
              key={link.id}
              label={`${faNumber(link.itemCount)} قلم، ${formatListTime(link.createdAt)}`}
              value={linkState(link, now)}
            />
          ))}
        </Section>
      ) : null}
    </>
  );
}

function linkState({ saleOrderId, openedAt, openCount, expiresAt }: PanelCheckoutLink, now: number): string {
  if (saleOrderId) return "سفارش ثبت شد";
  if (openedAt) return `باز شده (${faNumber(openCount)} بار)`;
  return Date.parse(expiresAt) < now ? "منقضی شده" : "هنوز باز نشده";
}

type CustomerSectionsProps = { customer: PanelCustomer; via?: string | null; onClose: () => void };

function CustomerSections({ customer, via, onClose }: CustomerSectionsProps) {
  const { displayName, mobile, orderCount, totalPaid, recentOrders, openCarts } = customer;
  const { formatPrice } = usePriceFormatter();
  const openOrder = useOpenOrder(onClose);
  return (
    <>
      <Section title="مشتری فروشگاه">
        <Row label={displayName} value={mobile || "—"} ltr />
        {via ? <Row label="شناخته‌شده با" value={VIA_LABELS[via] ?? ""} /> : null}
        <Row label="تعداد سفارش" value={faNumber(orderCount)} />
        <Row label="جمع پرداخت‌شده" value={amountText(totalPaid)} />
      </Section>
      <Section title="سفارش‌های اخیر">
        {recentOrders.length === 0 ? (
          <Text className="p-3 text-muted-foreground">سفارشی ندارد.</Text>
        ) : (
          recentOrders.map(({ id, orderNumber, status, total, createdAt }) => (
            <LinkRow
              key={id}
              title={`سفارش ${faDigits(orderNumber)}`}
              meta={[statusLabel(status), formatPrice(total), formatListTime(createdAt)].join("، ")}
              onPress={openOrder(id)}
            />
          ))
        )}
      </Section>
      {openCarts.length > 0 ? (
        <Section title="سبدهای باز">
          {openCarts.map((cart) => (
            <OpenCartRow
              key={isOfBot(cart) ? `bot-${cart.id}` : `order-${cart.saleOrderId}`}
              cart={cart}
              openOrder={openOrder}
            />
          ))}
        </Section>
      ) : null}
    </>
  );
}

const statusLabel = (status: string): string =>
  Object.hasOwn(orderStatusLabels, status)
    ? orderStatusLabels[status as keyof typeof orderStatusLabels]
    : status;

const isOfBot = (cart: OpenCart): cart is Extract<OpenCart, { itemCount: number }> =>
  cart.kind === "BOT_CART";

type OpenOrder = (orderId: number) => (() => void) | undefined;

/** Returns a function that returns the `onPress` for an order, or undefined if the user may not open orders. */
function useOpenOrder(onClose: () => void): OpenOrder {
  const router = useRouter();
  const mayOpen = useRouteAccess().canOpen("orders/[orderId]/index");
  return (orderId) =>
    mayOpen
      ? () => {
          onClose();
          router.push({ pathname: "/orders/[orderId]", params: { orderId: String(orderId) } });
        }
      : undefined;
}

function OpenCartRow({ cart, openOrder }: { cart: OpenCart; openOrder: OpenOrder }) {
  const { formatPrice } = usePriceFormatter();
  const time = formatListTime(cart.updatedAt);
  if (isOfBot(cart)) return <Row label={`سبد ربات، ${faNumber(cart.itemCount)} قلم`} value={time} />;
  return (
    <LinkRow
      title={`خرید نیمه‌تمام ${faDigits(cart.orderNumber)}`}
      meta={`${formatPrice(cart.total)}، ${time}`}
      onPress={openOrder(cart.saleOrderId)}
    />
  );
}
