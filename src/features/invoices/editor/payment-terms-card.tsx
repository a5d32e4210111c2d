import { useState } from "react";
import { View } from "react-native";
import { formatJalali } from "@/domain/dates/format-jalali";
import { localDay } from "@/domain/dates/jalali";
import { DUE_DATE_PRESETS, dueDateFromDays } from "@/domain/invoices/due-date";
import { INVOICE_PAYMENT_TYPE_LABELS } from "@/domain/invoices/labels";
import type { InvoicePaymentType } from "@/domain/invoices/records";
import { calendarDayDate } from "@/domain/orders/deposit";
import { JalaliCalendarSheet } from "@/ui/calendar/jalali-calendar-sheet";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { SegmentedTabs } from "@/ui/segmented-tabs";
import { Text } from "@/ui/text";

const PAYMENT_TYPES = (["CASH", "CREDIT"] as const).map((value) => ({
  value,
  label: INVOICE_PAYMENT_TYPE_LABELS[value],
}));

type PaymentTermsCardProps = {
  paymentType: InvoicePaymentType;
  onChangePaymentType: (type: InvoicePaymentType) => void;
  dueDate: string | null;
  onChangeDueDate: (dueDate: string | null) => void;
};

/** Lets the user choose between cash and credit and, for credit, the due date. */
export function PaymentTermsCard(props: PaymentTermsCardProps) {
  const { paymentType, onChangePaymentType, dueDate, onChangeDueDate } = props;
  return (
    <View className="gap-3 rounded-2xl border border-border bg-surface p-4">
      <Text accessibilityRole="header" className="font-bold text-[15px]">
        پرداخت
      </Text>
      <SegmentedTabs
        accessibilityLabel="نوع پرداخت"
        options={PAYMENT_TYPES}
        value={paymentType}
        onChange={onChangePaymentType}
      />
      {paymentType === "CREDIT" ? <DueDate value={dueDate} onChange={onChangeDueDate} /> : null}
    </View>
  );
}

const dayOf = (dueDate: string | null) => dueDate && localDay(new Date(dueDate));

type DueDateProps = { value: string | null; onChange: (dueDate: string | null) => void };

function DueDate({ value, onChange }: DueDateProps) {
  const [isChoosing, setIsChoosing] = useState(false);
  const day = dayOf(value);
  const presets = DUE_DATE_PRESETS.map(({ label, days }) => ({ label, dueDate: dueDateFromDays(days) }));
  const isOther = presets.every(({ dueDate }) => dayOf(dueDate) !== day);
  return (
    <View className="gap-2">
      <Text className="text-[13px] text-muted-foreground">موعد تسویه</Text>
      <View className="flex-row-reverse flex-wrap gap-2">
        {presets.map(({ label, dueDate }) => (
          <ChoiceChip
            key={label}
            label={label}
            selected={dayOf(dueDate) === day}
            onPress={() => onChange(dueDate)}
          />
        ))}
        <ChoiceChip
          label={isOther ? formatJalali(value) : "روز دیگر"}
          accessibilityLabel="انتخاب موعد از تقویم"
          selected={isOther}
          onPress={() => setIsChoosing(true)}
        />
      </View>
      {value && !isOther ? (
        <Text className="font-num text-[12px] text-muted-foreground">{formatJalali(value)}</Text>
      ) : null}
      <JalaliCalendarSheet
        mode="single"
        isOpen={isChoosing}
        onClose={() => setIsChoosing(false)}
        title="موعد تسویه"
        value={day}
        minDate={localDay()}
        onConfirm={(chosen) => onChange(calendarDayDate(chosen).toISOString())}
      />
    </View>
  );
}
