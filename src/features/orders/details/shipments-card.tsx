/*
 * Lists the parcels of an order with their tracking details and delivery address. Whether a parcel
 * counts as sent decides what its box offers: a sent one shows tracking and can be edited, an
 * unsent one can be marked as shipped. The order's status and the user's permissions can remove
 * either action but never hide the data. Both actions only pass the parcel's id to the caller,
 * while copying a code and opening a link are started right here.
 */
import Copy from "lucide-react-native/icons/copy";
import ExternalLink from "lucide-react-native/icons/external-link";
import Package from "lucide-react-native/icons/package";
import PenLine from "lucide-react-native/icons/pen-line";
import type { ReactNode } from "react";
import { Pressable, View } from "react-native";
import type { OrderShipmentRecord } from "@/domain/orders/records";
import { isolateLtr } from "@/domain/text/persian";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { openWebLink } from "@/ui/external-link";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Ltr } from "@/ui/ltr";
import { EmptyText, InfoRow, SectionCard, SubCard } from "@/ui/section-card";
import { Text } from "@/ui/text";
import { joinNames } from "../customer-name";
import { orderDate } from "../order-dates";
import { copyText } from "./copy-text";
import type { OrderView } from "./use-order-view";

type ShipmentsCardProps = {
  view: OrderView;
  /**
   * Called only for a parcel that is not sent yet.
   */
  onShip: (shipmentId: number) => void;
  /**
   * Called only for a parcel that has been sent.
   */
  onEdit: (shipmentId: number) => void;
};

export function ShipmentsCard({ view: { order, isHeld, may }, onShip, onEdit }: ShipmentsCardProps) {
  const { status, shipments } = order;
  // Shipping a parcel changes the order's status to "SHIPPED", which must not happen to a completed or cancelled order.
  const isOpen = status !== "DRAFT" && status !== "COMPLETED" && status !== "CANCELLED";
  // A held order cannot be shipped, even if its status and the user's permissions would allow it.
  const canShip = isOpen && !isHeld && may("orders.shipping", "orders.process");
  // Looser about the status than canShip: on a COMPLETED or CANCELLED order the tracking of a sent
  // parcel can still be corrected, although no other parcel can be shipped.
  const canEdit = status !== "DRAFT" && may("orders.shipping");
  return (
    <SectionCard title="مرسوله‌ها">
      {shipments.length === 0 ? <EmptyText text="مرسوله‌ای ثبت نشده است" /> : null}
      {shipments.map((shipment) => {
        // Either sign is enough. A parcel taken by a courier may have a shipping date but no code,
        // and must not offer the ship button again. Because the edit button needs isSent and the
        // ship button needs its opposite, a parcel never shows both.
        const isSent = Boolean(shipment.trackingCode || shipment.shippedAt);
        return (
          <SubCard key={shipment.id}>
            <View className="flex-row-reverse items-center justify-between gap-3">
              <Ltr className="font-num-medium text-[13px]">{`مرسوله #${shipment.id}`}</Ltr>
              {isSent && canEdit ? <EditButton onPress={() => onEdit(shipment.id)} /> : null}
            </View>
            {isSent ? <Tracking shipment={shipment} /> : null}
            <Delivery shipment={shipment} />
            {!isSent && canShip ? <ShipButton onPress={() => onShip(shipment.id)} /> : null}
          </SubCard>
        );
      })}
    </SectionCard>
  );
}

/**
 * The small icon is hard to hit, so hitSlop extends the touch area by 12 points on each side
 * without changing the layout.
 */
const EditButton = ({ onPress }: { onPress: () => void }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel="ویرایش رهگیری"
    hitSlop={12}
    onPress={onPress}
    className="active:opacity-60"
  >
    <Icon as={PenLine} size={ICON_SIZE.sm} color="link" />
  </Pressable>
);

const ShipButton = ({ onPress }: { onPress: () => void }) => (
  <AnimatedPressable
    accessibilityRole="button"
    accessibilityLabel="ثبت کد رهگیری"
    onPress={onPress}
    className="mt-1 min-h-11 flex-row-reverse items-center justify-center gap-2 rounded-xl border border-accent border-dashed px-3"
  >
    <Icon as={Package} size={ICON_SIZE.sm} color="link" />
    <Text className="font-medium text-[13px] text-link">ثبت کد رهگیری و ارسال</Text>
  </AnimatedPressable>
);

/**
 * Rendered only for sent parcels, but being sent does not guarantee a code or a link, so those two
 * rows appear only if there is a value. The carrier's row always stays and shows a dash if the
 * name is empty. A press on the code copies the raw trackingCode, not the text prepared by
 * isolateLtr for display.
 */
function Tracking({ shipment }: { shipment: OrderShipmentRecord }) {
  const { trackingProvider, trackingCode, trackingUrl, shippedAt } = shipment;
  return (
    <>
      <InfoRow label="روش ارسال" value={trackingProvider || "—"} />
      {trackingCode ? (
        <PressableRow
          label="کد رهگیری"
          accessibilityLabel={`کپی کد رهگیری ${trackingCode}`}
          icon={Copy}
          onPress={() => copyText(trackingCode, "کد رهگیری کپی شد")}
        >
          {isolateLtr(trackingCode)}
        </PressableRow>
      ) : null}
      {trackingUrl ? (
        <PressableRow
          label="لینک رهگیری"
          accessibilityLabel="باز کردن لینک رهگیری"
          isLink
          icon={ExternalLink}
          onPress={() => openWebLink(trackingUrl)}
        >
          مشاهده
        </PressableRow>
      ) : null}
      <InfoRow label="تاریخ ارسال" value={orderDate(shippedAt)} />
    </>
  );
}

type PressableRowProps = {
  label: string;
  accessibilityLabel: string;
  /**
   * Changes only the role told to screen readers: "link" for a row that opens a page, "button" for
   * one that acts within the app.
   */
  isLink?: boolean;
  icon: IconComponent;
  onPress: () => void;
  children: ReactNode;
};

/**
 * Looks like an InfoRow but reacts to presses. The value stays on one line and may shrink, so a
 * long code is cut off with an ellipsis instead of pushing the label away.
 */
function PressableRow({ label, accessibilityLabel, isLink, icon, onPress, children }: PressableRowProps) {
  return (
    <Pressable
      accessibilityRole={isLink ? "link" : "button"}
      accessibilityLabel={accessibilityLabel}
      hitSlop={6}
      onPress={onPress}
      className="flex-row-reverse items-center justify-between gap-4 active:opacity-60"
    >
      <Text className="text-[13px] text-muted-foreground">{label}</Text>
      <View className="min-w-0 shrink flex-row-reverse items-center gap-1.5">
        <Icon as={icon} size={ICON_SIZE.xs} color="link" />
        <Text numberOfLines={1} className="shrink font-num-medium text-[13px] text-link">
          {children}
        </Text>
      </View>
    </Pressable>
  );
}

function Delivery({ shipment }: { shipment: OrderShipmentRecord }) {
  const { shippingMobile, shippingPostalCode } = shipment;
  const recipient = joinNames(shipment.shippingFirstName, shipment.shippingLastName);
  // Runs from the widest part to the narrowest and leaves out empty ones: without a state, "شیراز"
  // and "خیابان ارم" become "شیراز، خیابان ارم", with no comma in front.
  const address = [shipment.shippingState, shipment.shippingCity, shipment.shippingAddress]
    .filter(Boolean)
    .join("، ");
  // With nothing to show, the heading and the dividing line disappear too. One known value is
  // enough to keep the block, even if it is just the mobile number.
  if (!recipient && !address && !shippingPostalCode && !shippingMobile) return null;
  return (
    <View className="gap-1 border-separator border-t pt-2">
      <Text className="text-[12px] text-muted-foreground">آدرس تحویل</Text>
      {recipient ? (
        <Text selectable className="font-medium text-[13px]">
          {recipient}
        </Text>
      ) : null}
      {address ? (
        <Text selectable className="font-num text-[13px]">
          {address}
        </Text>
      ) : null}
      <View className="flex-row-reverse flex-wrap gap-x-4">
        {shippingMobile ? (
          <Ltr selectable className="font-num text-[12px] text-muted-foreground">
            {shippingMobile}
          </Ltr>
        ) : null}
        {shippingPostalCode ? (
          // An iPhone copies the whole text element, so the label is in a separate one.
          <View className="flex-row-reverse gap-1">
            <Text className="text-[12px] text-muted-foreground">کد پستی:</Text>
            <Ltr selectable className="font-num text-[12px] text-muted-foreground">
              {shippingPostalCode}
            </Ltr>
          </View>
        ) : null}
      </View>
    </View>
  );
}
