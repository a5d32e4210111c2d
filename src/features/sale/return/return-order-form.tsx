/*
 * Connects the return form's state to the screen and to three ways out: saving, starting an
 * exchange, or leaving. Edits go into the draft, which then supplies the fields and the refund
 * shown here. Saving is possible only once the draft has loaded, and one press leads to at most
 * one question before `submit`. Each question has its own flag and dialog at the end of the tree.
 */
import { useState } from "react";
import { ActivityIndicator, View } from "react-native";
import { formatOrderNumber } from "@/domain/orders/order-number";
import type { OrderReturnInfo } from "@/domain/orders/records";
import { useVariantAttributes } from "@/features/inventory/variant-lookup";
import { usePriceFormatter } from "@/money/price-formatter";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { FormPageHeader } from "@/ui/form/form-page-header";
import { useFormExit } from "@/ui/form/use-form-exit";
import { MobileScreenHeaderCloseAction, MobileScreenHeaderPrimaryAction } from "@/ui/header/screen-header";
import { KeyboardAwareScrollView } from "@/ui/keyboard";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { OrderFacts } from "./order-facts";
import { RefundCard } from "./refund-card";
import { hasReturnChanges } from "./return-draft";
import { ReturnLineCard } from "./return-line-card";
import { withQuantity } from "./returned-lines";
import { Section } from "./section";
import { useExchangeStart } from "./use-exchange-start";
import { useReturnForm } from "./use-return-form";
import { useReturnSubmit } from "./use-return-submit";

/** Form for returning items of an order, for a refund or in exchange for other products. */
export function ReturnOrderForm({ info }: { info: OrderReturnInfo }) {
  // The hook creates the draft once, from the first `info`, and also keeps that `info` for the
  // amount to send. A refetched `info` of the same order may be passed in, but another order needs
  // a new mount of this component.
  const form = useReturnForm(info);
  const { draft, isLoaded, fields, refund } = form;
  const { formatPrice } = usePriceFormatter();
  const attributes = useVariantAttributes(info.items.map(({ variant }) => variant));
  const [isAskingMore, setIsAskingMore] = useState(false);
  const [isAskingAccount, setIsAskingAccount] = useState(false);
  // Remembers that the user agreed to record the return without an account. It lasts as long as
  // the form is mounted.
  const [isWithoutAccount, setIsWithoutAccount] = useState(false);
  // `begin` opens the last dialog only if something would be lost, and otherwise starts the
  // exchange directly. `start` is what that dialog confirms.
  const exchange = useExchangeStart(form);
  // `exit` is declared below because it needs `isSubmitting`. The arrow function delays reading it
  // until the callback runs; passing `exit.finish` directly would throw during the first render.
  const { submit, isSubmitting } = useReturnSubmit(form, () => exit.finish());
  // Discarding ends the draft for good: `discard` deletes the stored copy, and afterwards the
  // draft ignores both `open` and `change`.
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

  // The amount is checked first because its dialog covers a missing account too. Only a typed
  // amount can be too much, and the calculated one is rounded up for the comparison: with 100.4
  // calculated, 101 passes and 102 asks. If no line is selected, neither question applies and
  // `submit` is called at once.
  const save = () => {
    if (refund.isTooMuch) return setIsAskingMore(true);
    // Ask only once: a retry after a failed request does not ask again.
    if (form.lacksAccount && !isWithoutAccount) return setIsAskingAccount(true);
    void submit();
  };

  // The spinner replaces the fields until the draft has loaded, since `draft.change` would ignore
  // input before that. It returns if the order gets another revision, because the draft is then
  // opened again.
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
            onPress={save}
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
            <RefundCard form={form} isSaving={isSubmitting} onExchange={exchange.begin} />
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
        // This text also mentions a missing account. If a second dialog asked about the account instead, a double tap
        // would confirm both dialogs.
        description={`${formatPrice(refund.amount, info.currencyCode)} برمی‌گردد، اما کالاهای انتخاب‌شده ${formatPrice(refund.computed, info.currencyCode)} حساب شده‌اند${form.lacksAccount ? " و «حساب بازپرداخت» انتخاب نشده است" : ""}. ثبت شود؟`}
        confirmLabel="ثبت مرجوعی"
        cancelLabel="بازبینی"
        onConfirm={() => void submit()}
      />
      <ConfirmDialog
        open={isAskingAccount}
        onOpenChange={setIsAskingAccount}
        title="حساب بازپرداخت انتخاب نشده است"
        description={`${formatPrice(refund.payout, info.currencyCode)} از هیچ حسابی کم نمی‌شود. اگر این پول را به مشتری می‌دهید، «حساب بازپرداخت» را انتخاب کنید.`}
        confirmLabel="ثبت بدون حساب"
        cancelLabel="بازبینی"
        onConfirm={() => {
          // Calls `submit` rather than `save`, because `save` from this render still sees
          // `isWithoutAccount` as false and would ask again. The flag takes effect from the next
          // render, for a retry.
          setIsWithoutAccount(true);
          void submit();
        }}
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

/**
 * A component of its own, so the theme is read only while the spinner is shown.
 */
function Waiting() {
  const { colors } = useTheme();
  return <ActivityIndicator size="large" color={colors.accent} className="flex-1" />;
}
