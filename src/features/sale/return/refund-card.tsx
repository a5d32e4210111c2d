import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import { View } from "react-native";
import { BoxedMoneyField } from "@/money/boxed-money-field";
import { AlertLine } from "@/ui/alert-line";
import { AppButton } from "@/ui/app-button";
import { FieldLabel } from "@/ui/form/field-label";
import { FormCard } from "@/ui/form/form-card";
import { FormField } from "@/ui/form/form-field";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { Text } from "@/ui/text";
import type { ReturnFields } from "./return-draft";
import { Row } from "./row";

type RefundCardProps = {
  fields: ReturnFields;
  onChange: (changes: Partial<ReturnFields>) => void;
  /** What the chosen lines come to. */
  computedAmount: number;
  /** What the customer still owes for the order. */
  unpaidAmount: number;
  /** Their contract has sums of its own, profit included. */
  isInInstalments: boolean;
  /** The customer is known, and may keep the money for another purchase. */
  isKnownCustomer: boolean;
  currencyCode: string | null;
  formatPrice: (amount: number) => string;
  methods: readonly { id: number; label: string }[];
  refundPaymentMethodId: number | undefined;
  isSaving: boolean;
  onExchange: () => void;
};

/** No method has this id. */
const NO_METHOD = 0;

/** How the money goes back, and why; or other goods in its place. */
export function RefundCard(props: RefundCardProps) {
  const { fields, onChange, computedAmount, currencyCode, formatPrice, methods, isSaving } = props;
  const { refundAmount, reason, description } = fields;
  const finalAmount = refundAmount || computedAmount;
  const left = finalAmount - props.unpaidAmount;
  // Money that leaves no account is missing from the till.
  const account = props.refundPaymentMethodId ? "" : " و «حساب بازپرداخت» را انتخاب کنید";
  const payout =
    finalAmount === 0
      ? ""
      : left > 0
        ? `؛ به مشتری ${formatPrice(left)} برگردانید${account}`
        : "؛ پولی به مشتری برنگردانید";
  return (
    <FormCard>
      <Row label="مبلغ محاسبه‌شده" value={formatPrice(computedAmount)} />
      <View className="gap-1.5">
        <FieldLabel rootClassName="self-end">مبلغ بازپرداخت (اختیاری)</FieldLabel>
        <BoxedMoneyField
          accessibilityLabel="مبلغ بازپرداخت"
          value={refundAmount}
          onChangeValue={(amount) => onChange({ refundAmount: amount })}
          currencyCode={currencyCode ?? undefined}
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
          value={props.refundPaymentMethodId ?? NO_METHOD}
          onChange={(id) => onChange({ refundPaymentMethodId: id === NO_METHOD ? null : id })}
        />
        {finalAmount > 0 && props.unpaidAmount <= 0 && !props.refundPaymentMethodId ? (
          <AlertLine
            text={`بدون «حساب بازپرداخت» این مبلغ از هیچ حسابی کم نمی‌شود؛ اگر پول را به مشتری می‌دهید، آن را انتخاب کنید.${
              props.isKnownCustomer
                ? " اگر پول برای خرید بعدی او می‌ماند، «نقد» را انتخاب کنید و همان مبلغ را با «نقد» در «رسیدهای بیعانه» ثبت کنید."
                : ""
            }`}
          />
        ) : null}
      </View>
      <FormField
        label="دلیل مرجوعی (اختیاری)"
        placeholder="مثلاً آسیب در ارسال"
        value={reason}
        onChangeText={(text) => onChange({ reason: text })}
      />
      <FormField
        label="توضیحات (اختیاری)"
        placeholder="توضیحات تکمیلی"
        multiline
        value={description}
        onChangeText={(text) => onChange({ description: text })}
      />
      <View className="h-px bg-separator" />
      <Row label="مبلغ نهایی مرجوعی" value={formatPrice(finalAmount)} emphasize />
      {props.unpaidAmount > 0 ? (
        <AlertLine
          text={
            props.isInInstalments
              ? "ماندهٔ اقساط این سفارش خودش از مبلغ مرجوعی کم می‌شود؛ پیش از دادن پول به مشتری، آن را در صفحهٔ سفارش ببینید."
              : `${formatPrice(props.unpaidAmount)} از این سفارش پرداخت نشده است و خودش از مبلغ مرجوعی کم می‌شود${payout}.`
          }
        />
      ) : null}
      <AppButton
        variant="outline"
        icon={ArrowLeftRight}
        label="تعویض با کالای دیگر"
        disabled={isSaving}
        onPress={props.onExchange}
      />
    </FormCard>
  );
}
