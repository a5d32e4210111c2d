import { useRouter } from "expo-router";
import { useState } from "react";
import { View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { type OrderChannel, orderChannelLabels } from "@/domain/orders/status";
import { OrderStickyBar } from "@/money/order-sticky-bar";
import { usePriceFormatter } from "@/money/price-formatter";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader } from "@/ui/header/screen-header";
import { KeyboardAwareScrollView } from "@/ui/keyboard";
import { SegmentedTabs } from "@/ui/segmented-tabs";
import { Text } from "@/ui/text";
import { useSafeBack } from "@/ui/use-safe-back";
import { PriceFailureNotice } from "../kit/price-failure-notice";
import { StepProgress } from "../kit/step-progress";
import { TitledCard, TitledCardField } from "../kit/titled-card";
import { shipmentOf } from "../order-input";
import { useSharedSalePricing } from "../sale-pricing-context";
import { useSellFlowStore } from "../store";
import { CustomerCard } from "./customer-card";
import { ShippingCard } from "./shipping-card";

const CHANNELS = (["in_person", "online"] as const satisfies readonly OrderChannel[]).map((value) => ({
  value,
  label: orderChannelLabels[value],
}));

/** The second step of a sale: its customer and delivery. */
export function OrderCustomerScreen() {
  const router = useRouter();
  const goBack = useSafeBack("/order");
  const orderChannel = useSellFlowStore((sale) => sale.orderChannel);
  const setOrderChannel = useSellFlowStore((sale) => sale.setOrderChannel);
  const description = useSellFlowStore((sale) => sale.description);
  const setDescription = useSellFlowStore((sale) => sale.setDescription);
  const hasItems = useSellFlowStore((sale) => sale.items.length > 0);
  const isExchange = useSellFlowStore((sale) => sale.exchange !== null);
  const { can, unknown } = usePermissions();
  // The hint below suggests an online order. Show it only to users who can later mark such an order as delivered.
  const canEndOrders = unknown || can("orders.process") || can("orders.shipping");
  const isUnpaid = useSellFlowStore((sale) => sale.payments.length === 0);
  // Without a shipment, an online order would be recorded as already handed over. A shipping cost alone is not enough:
  // it names neither a recipient nor an address.
  const lacksShipment = useSellFlowStore(
    (sale) =>
      sale.orderChannel === "online" && !sale.exchange && !shipmentOf({ ...sale.shipping, shippingCost: 0 }),
  );
  const shipmentProblem = lacksShipment ? "نشانی یا گیرنده را بنویسید، یا «حضوری» را بزنید" : null;
  const { lineCount, discountTotal, total } = useSharedSalePricing();
  const { formatPrice } = usePriceFormatter();
  const [barHeight, setBarHeight] = useState(0);
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader title="مشتری و ارسال" rightAction={<HeaderBackButton onPress={goBack} />} />
      <View className="px-4 py-3">
        <StepProgress step={2} />
      </View>
      <KeyboardAwareScrollView
        // Room for the hint below the note. The keyboard covers the bar, so its height does not matter.
        bottomOffset={120}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={{ paddingHorizontal: 16, paddingBottom: barHeight + 16, gap: 20 }}
      >
        <CustomerCard />
        {/* The documents of an exchange have no fields for a delivery or a note. */}
        {isExchange ? null : (
          <>
            <SegmentedTabs
              accessibilityLabel="نوع فروش"
              options={CHANNELS}
              value={orderChannel}
              onChange={setOrderChannel}
            />
            {orderChannel === "online" ? <ShippingCard /> : null}
            <TitledCard>
              <TitledCardField
                label="توضیحات سفارش"
                placeholder="برای همکاران؛ مثلاً زمان تحویل"
                multiline
                value={description}
                onChangeText={setDescription}
              />
              {/* Hide this hint once a payment is entered, because the sale may become a deposit sale, whose products
                  are only set aside and whose delivery address belongs in the field above. */}
              {orderChannel === "in_person" && description.trim() && isUnpaid && canEndOrders ? (
                <Text className="px-4 pb-3 text-[12px] text-muted-foreground">
                  سفارش حضوری با پرداخت کامل، همان لحظه تحویل‌شده ثبت می‌شود. اگر بعداً تحویل می‌دهید، «آنلاین» را
                  بزنید.
                </Text>
              ) : null}
            </TitledCard>
          </>
        )}
      </KeyboardAwareScrollView>
      <OrderStickyBar
        notices={<PriceFailureNotice />}
        label="ادامه به پرداخت"
        itemCount={lineCount}
        discountTotal={discountTotal}
        total={total}
        formatPrice={formatPrice}
        disabledReason={hasItems ? shipmentProblem : "برای ثبت سفارش ابتدا کالا اضافه کنید"}
        onSubmit={() => router.navigate("/order/payment")}
        // Keeps the greatest height. Otherwise, the end of the page would move when the notice disappears.
        onMeasure={(height) => setBarHeight((highest) => Math.max(highest, height))}
      />
    </View>
  );
}
