import { useEffect, useState } from "react";
import { ActivityIndicator, View } from "react-native";
import { useStore } from "zustand";
import { useBusinessId } from "@/core/session/business-store";
import { formatOrderNumber } from "@/domain/orders/order-number";
import type { OrderReturnInfo } from "@/domain/orders/records";
import { useVariantAttributes } from "@/features/inventory/variant-lookup";
import { returnedCount, useOrder } from "@/features/orders/order-queries";
import { usePriceFormatter } from "@/money/price-formatter";
import { useAvailablePaymentMethods } from "@/records/payment-methods/api";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { FormPageHeader } from "@/ui/form/form-page-header";
import { useFormExit } from "@/ui/form/use-form-exit";
import { MobileScreenHeaderCloseAction, MobileScreenHeaderPrimaryAction } from "@/ui/header/screen-header";
import { KeyboardAwareScrollView } from "@/ui/keyboard";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { Toast } from "@/ui/toast";
import { returnDraftKeyFor } from "../draft";
import { OrderFacts } from "./order-facts";
import { RefundCard } from "./refund-card";
import { createReturnDraft, hasReturnChanges } from "./return-draft";
import { ReturnLineCard } from "./return-line-card";
import { refundableAmount, returnedLines, unpaidAmount, withQuantity } from "./returned-lines";
import { Section } from "./section";
import { useExchangeStart } from "./use-exchange-start";
import { returnSlot, useReturnSubmit } from "./use-return-submit";

/** Takes goods of an order back, for money or for other goods. */
export function ReturnOrderForm({ info }: { info: OrderReturnInfo }) {
  const businessId = useBusinessId();
  // A return without an answer may itself have used up what could come back: the service knows it by its key.
  const [opened] = useState(info);
  const returnedBefore = returnedCount(opened);
  const [draft] = useState(() =>
    createReturnDraft(returnDraftKeyFor(businessId, info.id), returnedBefore, tellOutdated),
  );
  const { isLoaded, fields } = useStore(draft.state);
  const { methods } = useAvailablePaymentMethods();
  const { formatPrice } = usePriceFormatter();
  const attributes = useVariantAttributes(info.items.map(({ variant }) => variant));

  const lines = returnedLines(info.items, fields.quantities);
  const computedAmount = refundableAmount(lines);
  const isTooMuch = lines.length > 0 && fields.refundAmount > Math.ceil(computedAmount);
  const [isAskingMore, setIsAskingMore] = useState(false);
  const refundPaymentMethodId = methods.find(({ id }) => id === fields.refundPaymentMethodId)?.id;
  const order = useOrder(info.id);
  const exchange = useExchangeStart(info, lines, fields, order);
  // Of a paid order more money may have gone back than its goods came to.
  const isPaid = order.data?.paymentStatus === "PAID" || order.data?.paymentStatus === "REFUNDED";
  const unpaid = isPaid ? 0 : unpaidAmount(info, order.data);
  const { submit, isSubmitting } = useReturnSubmit({
    slot: returnSlot(businessId, info.id),
    orderId: info.id,
    returnedBefore,
    lines: returnedLines(opened.items, fields.quantities),
    fields,
    refundPaymentMethodId,
    unpaidAmount: unpaid,
    draft,
    onDone: () => exit.finish(),
  });
  const exit = useFormExit({
    isUnsaved: hasReturnChanges(fields),
    isBusy: isSubmitting,
    keepsDraft: true,
    words: {
      title: "خروج از ثبت مرجوعی",
      description: "تغییرات ذخیره‌نشده از بین می‌رود. مطمئن هستید؟",
      confirmLabel: "خروج",
      cancelLabel: "ماندن",
    },
    onDiscard: draft.discard,
  });

  const { revisionNo } = info;
  useEffect(() => {
    // A return under way may itself change the order: what was filled in stays until it has ended.
    if (!isSubmitting) void draft.open(revisionNo);
  }, [draft, revisionNo, isSubmitting]);
  useEffect(() => draft.close, [draft]);

  const onlyMethodId = methods.length === 1 ? methods[0].id : null;
  useEffect(() => {
    if (isLoaded && onlyMethodId !== null && refundPaymentMethodId === undefined)
      draft.change({ refundPaymentMethodId: onlyMethodId });
  }, [draft, isLoaded, onlyMethodId, refundPaymentMethodId]);

  return (
    <View className="flex-1 bg-background">
      <FormPageHeader
        secondaryAction={
          <MobileScreenHeaderCloseAction
            accessibilityLabel="بستن فرم مرجوعی"
            disabled={isSubmitting}
            onPress={exit.close}
          />
        }
        primaryAction={
          <MobileScreenHeaderPrimaryAction
            label="ثبت"
            accessibilityLabel="ثبت مرجوعی"
            disabled={isSubmitting || !isLoaded}
            loading={isSubmitting}
            onPress={() => (isTooMuch ? setIsAskingMore(true) : void submit())}
          />
        }
      />
      {isLoaded ? (
        <KeyboardAwareScrollView
          bottomOffset={24}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={PAGE}
        >
          <View>
            <Text accessibilityRole="header" className="font-num-bold text-[17px]">
              {`ثبت مرجوعی سفارش ${formatOrderNumber(info.orderNumber, "fa")}`}
            </Text>
            <Text className="text-[13px] text-muted-foreground">انتخاب اقلام و تعیین مبلغ بازپرداخت</Text>
          </View>
          <OrderFacts info={info} />
          <Section title="اقلام قابل مرجوعی">
            {info.items.length === 0 ? <Text>قلمی برای مرجوعی باقی نمانده است</Text> : null}
            {info.items.map((item) => (
              <ReturnLineCard
                key={item.id}
                item={item}
                attributes={attributes[item.variantId]}
                quantity={fields.quantities[item.id] ?? 0}
                onChangeQuantity={(quantity) =>
                  draft.change({ quantities: withQuantity(fields.quantities, item, quantity) })
                }
              />
            ))}
          </Section>
          <Section title="تنظیمات بازپرداخت">
            <RefundCard
              fields={fields}
              onChange={draft.change}
              computedAmount={computedAmount}
              unpaidAmount={unpaid}
              isInInstalments={Boolean(order.data?.installmentApprovedAt)}
              isKnownCustomer={Boolean(info.customer)}
              currencyCode={info.currencyCode}
              formatPrice={(amount) => formatPrice(amount, info.currencyCode)}
              methods={methods}
              refundPaymentMethodId={refundPaymentMethodId}
              isSaving={isSubmitting}
              onExchange={exchange.begin}
            />
          </Section>
        </KeyboardAwareScrollView>
      ) : (
        <Waiting />
      )}
      {exit.question}
      <ConfirmDialog
        open={isAskingMore}
        onOpenChange={setIsAskingMore}
        title="مبلغ بازپرداخت بیشتر است"
        description={`${formatPrice(fields.refundAmount, info.currencyCode)} برمی‌گردد، اما کالاهای انتخاب‌شده ${formatPrice(computedAmount, info.currencyCode)} حساب شده‌اند. ثبت شود؟`}
        confirmLabel="ثبت مرجوعی"
        cancelLabel="بازبینی"
        onConfirm={() => void submit()}
      />
      <ConfirmDialog
        open={exchange.isAsking}
        onOpenChange={exchange.setIsAsking}
        title="شروع تعویض"
        description={exchange.question}
        confirmLabel="شروع تعویض"
        cancelLabel="ماندن"
        onConfirm={exchange.start}
      />
    </View>
  );
}

const PAGE = { padding: 16, paddingBottom: 40, gap: 20 };

const tellOutdated = (isRevised: boolean) =>
  void Toast.show({
    type: "info",
    text1: isRevised ? "این فاکتور در پنل ویرایش شده است" : "از این فاکتور کالا برگشته است",
    text2: "پیش‌نویس مرجوعی قبلی کنار گذاشته شد؛ اقلام را دوباره انتخاب کنید.",
  });

function Waiting() {
  const { colors } = useTheme();
  return <ActivityIndicator size="large" color={colors.accent} className="flex-1" />;
}
