import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import { View } from "react-native";
import { BoxedMoneyField } from "@/money/boxed-money-field";
import { usePriceFormatter } from "@/money/price-formatter";
import { AlertLine } from "@/ui/alert-line";
import { AppButton } from "@/ui/app-button";
import { FieldLabel } from "@/ui/form/field-label";
import { FormCard } from "@/ui/form/form-card";
import { FormField } from "@/ui/form/form-field";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { Text } from "@/ui/text";
import { Row } from "./row";
import type { ReturnForm } from "./use-return-form";

type RefundCardProps = { form: ReturnForm; isSaving: boolean; onExchange: () => void };

/** Value of the option for no account. No payment method has this id. */
const NO_METHOD = 0;

/** Amount, account and reason of the refund, and a button to exchange the items for other products instead. */
export function RefundCard({ form, isSaving, onExchange }: RefundCardProps) {
  const { info, order, draft, fields, methods, refundPaymentMethodId, unpaid } = form;
  const { computed, deducted, amount, payout } = form.refund;
  const prices = usePriceFormatter();
  const formatPrice = (value: number) => prices.formatPrice(value, info.currencyCode);
  const nextStep =
    amount === 0
      ? ""
      : payout > 0
        ? `؛ به مشتری ${formatPrice(payout)} برگردانید`
        : "؛ پولی به مشتری برنگردانید";
  return (
    <FormCard>
      {deducted > 0 ? <Row label="سهم تخفیف و کسورات فاکتور" value={formatPrice(-deducted)} /> : null}
      <Row label="مبلغ محاسبه‌شده" value={formatPrice(computed)} />
      <View className="gap-1.5">
        <FieldLabel rootClassName="self-end">مبلغ بازپرداخت (اختیاری)</FieldLabel>
        <BoxedMoneyField
          accessibilityLabel="مبلغ بازپرداخت"
          value={fields.refundAmount}
          onChangeValue={(refundAmount) => draft.change({ refundAmount })}
          currencyCode={info.currencyCode ?? undefined}
          placeholder="۰"
        />
        <Text className="text-[12px] text-muted-foreground">در صورت خالی بودن، مبلغ محاسبه‌شده ثبت می‌شود</Text>
      </View>
      <View className="gap-1.5">
        <FieldLabel rootClassName="self-end">حساب بازپرداخت (اختیاری)</FieldLabel>
        <RecordChoiceChips
          accessibilityLabel="حساب بازپرداخت"
          options={[
            { value: NO_METHOD, label: "بدون انتخاب" },
            ...methods.map(({ id, label }) => ({ value: id, label })),
          ]}
          value={refundPaymentMethodId ?? NO_METHOD}
          onChange={(id) => draft.change({ refundPaymentMethodId: id === NO_METHOD ? null : id })}
        />
      </View>
      <FormField
        label="دلیل مرجوعی (اختیاری)"
        placeholder="مثلاً آسیب در ارسال"
        value={fields.reason}
        onChangeText={(reason) => draft.change({ reason })}
      />
      <FormField
        label="توضیحات (اختیاری)"
        placeholder="توضیحات تکمیلی"
        multiline
        value={fields.description}
        onChangeText={(description) => draft.change({ description })}
      />
      <View className="h-px bg-separator" />
      <Row label="مبلغ نهایی مرجوعی" value={formatPrice(amount)} emphasize />
      {unpaid > 0 ? (
        <AlertLine
          text={
            order?.installmentApprovedAt
              ? "ماندهٔ اقساط این سفارش خودبه‌خود از مبلغ مرجوعی کم می‌شود؛ پیش از دادن پول به مشتری، آن را در صفحهٔ سفارش ببینید."
              : `${formatPrice(unpaid)} از این سفارش پرداخت نشده است و خودبه‌خود از مبلغ مرجوعی کم می‌شود${nextStep}.`
          }
        />
      ) : null}
      <AppButton
        variant="outline"
        icon={ArrowLeftRight}
        label="تعویض با کالای دیگر"
        disabled={isSaving}
        onPress={onExchange}
      />
    </FormCard>
  );
}
