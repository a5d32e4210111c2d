import { View } from "react-native";
import { groupCardNumber, normalizeCardNumber, normalizeIban } from "@/domain/payments/bank-card";
import { paymentChannelLabels } from "@/records/payment-methods/availability";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { haptic } from "@/ui/haptic";
import { SheetField, SheetFieldRow } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { Divider, SettingsCard, SwitchRow } from "../kit/card";
import { LabelRow, useOpenHelp } from "../kit/help";
import { Notice } from "../kit/notice";
import { NUMBER_INPUT } from "../kit/number-input";
import { RadioPills } from "../kit/radio-pills";
import { type BankTransferDraft, RECEIPT_POLICIES, type ReceiptPolicy } from "./bank-transfer";
import type { CardToCard } from "./use-card-to-card";

const HELP = {
  card: "شماره کارتی که مشتری مبلغ سفارش را به آن واریز می‌کند. همین شماره در فروشگاه اینترنتی و بات فروش به مشتری نشان داده می‌شود.",
  channels: "کارت‌به‌کارت فقط در کانال‌هایی که اینجا روشن است، به عنوان روش پرداخت به مشتری نشان داده می‌شود.",
  receipt:
    "اگر ارسال رسید الزامی باشد، مشتری بدون بارگذاری تصویر رسید نمی‌تواند سفارش را ثبت کند و سفارش تا بررسی رسید در انتظار می‌ماند.",
};
type HelpKey = keyof typeof HELP;

const MAX_NAME = 120;
const MAX_INSTRUCTIONS = 2000;
const TALL = { minHeight: 96, textAlignVertical: "top" } as const;

type SectionProps = {
  cardToCard: CardToCard;
  draft: BankTransferDraft;
  helpOf: (key: HelpKey) => { helpText: string; isHelpOpen: boolean; onToggleHelp: () => void };
};

export function CardToCardForm({ cardToCard, draft }: Pick<SectionProps, "cardToCard" | "draft">) {
  const { openHelp, toggleHelp } = useOpenHelp<HelpKey>();
  const section = {
    cardToCard,
    draft,
    helpOf: (key: HelpKey) => ({
      helpText: HELP[key],
      isHelpOpen: openHelp === key,
      onToggleHelp: () => toggleHelp(key),
    }),
  };
  return (
    <>
      <CardDetails {...section} />
      <Acceptance {...section} />
      <ReceiptPolicies {...section} />
      <SettingsCard>
        <SheetField label="توضیحات پرداخت">
          <SheetInput
            multiline
            placeholder="اختیاری — متنی که هنگام پرداخت به مشتری نشان داده می‌شود"
            value={draft.instructions}
            readOnly={cardToCard.isSubmitting}
            onChangeText={(text) =>
              cardToCard.changeDetails({ instructions: text.slice(0, MAX_INSTRUCTIONS) })
            }
            style={TALL}
          />
        </SheetField>
      </SettingsCard>
    </>
  );
}

function CardDetails({ cardToCard, draft, helpOf }: SectionProps) {
  const { errors, maskedCard, isSubmitting: readOnly, changeDetails } = cardToCard;
  return (
    <SettingsCard className="gap-4">
      <View className="gap-2">
        <LabelRow label="شماره کارت" {...helpOf("card")} />
        <SheetInput
          {...NUMERIC_KEYBOARD_DONE_PROPS}
          accessibilityLabel="شماره کارت"
          placeholder="۱۶ رقم روی کارت"
          value={groupCardNumber(draft.cardNumber)}
          invalid={Boolean(errors.card)}
          readOnly={readOnly}
          onChangeText={(text) => changeDetails({ cardNumber: normalizeCardNumber(text) })}
          style={draft.cardNumber ? [NUMBER_INPUT, { letterSpacing: 1 }] : undefined}
        />
        {errors.card ? <Text className="text-[12px] text-danger-text">{errors.card}</Text> : null}
        <Text className="font-num text-[12px] text-muted-foreground">
          {maskedCard
            ? `کارت ثبت‌شده: \u2066${maskedCard}\u2069`
            : "هنوز شماره کارتی برای این فروشگاه ثبت نشده است"}
        </Text>
      </View>
      <SheetFieldRow>
        <SheetField label="نام صاحب کارت" className="flex-1">
          <SheetInput
            placeholder="اختیاری"
            value={draft.cardHolderName}
            readOnly={readOnly}
            onChangeText={(text) => changeDetails({ cardHolderName: text.slice(0, MAX_NAME) })}
          />
        </SheetField>
        <SheetField label="نام بانک" className="flex-1">
          <SheetInput
            placeholder="اختیاری"
            value={draft.bankName}
            readOnly={readOnly}
            onChangeText={(text) => changeDetails({ bankName: text.slice(0, MAX_NAME) })}
          />
        </SheetField>
      </SheetFieldRow>
      <SheetField label="شماره شبا" error={errors.iban}>
        <SheetInput
          autoCapitalize="characters"
          autoCorrect={false}
          placeholder="اختیاری — IR و ۲۴ رقم"
          value={draft.iban}
          invalid={Boolean(errors.iban)}
          readOnly={readOnly}
          onChangeText={(text) => changeDetails({ iban: normalizeIban(text) })}
          style={draft.iban ? NUMBER_INPUT : undefined}
        />
      </SheetField>
    </SettingsCard>
  );
}

const CHANNELS = ["storefront", "bot", "mobile", "panel", "pos"] as const;

function Acceptance({ cardToCard, helpOf }: SectionProps) {
  const { channels, isAccepted, isPayable, isSubmitting, accept, changeChannel } = cardToCard;
  return (
    <SettingsCard className="gap-3">
      <SwitchRow
        label="پذیرش کارت‌به‌کارت"
        isOn={isAccepted}
        disabled={!isPayable || isSubmitting}
        onChange={(isOn) => {
          haptic.selection();
          accept(isOn);
        }}
      />
      {isPayable ? null : (
        <Notice tone="warning" text="تا وقتی شماره کارت یا شبا کامل نشود، کارت‌به‌کارت قابل فعال‌سازی نیست." />
      )}
      <Divider />
      <LabelRow label="نمایش در کانال‌ها" {...helpOf("channels")} />
      {channels ? (
        <View>
          {CHANNELS.map((scope) => (
            <SwitchRow
              key={scope}
              label={paymentChannelLabels[scope]}
              isOn={channels[scope]}
              disabled={isSubmitting}
              onChange={(isOn) => {
                haptic.selection();
                changeChannel(scope, isOn);
              }}
            />
          ))}
        </View>
      ) : (
        <Notice tone="danger" text="دریافت کانال‌های نمایش انجام نشد؛ بقیه تنظیمات را می‌توانید ذخیره کنید." />
      )}
      {isAccepted && channels && !Object.values(channels).some(Boolean) ? (
        <Notice tone="warning" text="هیچ کانالی روشن نیست؛ کارت‌به‌کارت به مشتری نشان داده نمی‌شود." />
      ) : null}
    </SettingsCard>
  );
}

const POLICY_LABELS: Record<ReceiptPolicy, string> = {
  disabled: "غیرفعال",
  optional: "اختیاری",
  required: "الزامی",
};

function ReceiptPolicies({ cardToCard, draft: { receiptPolicy }, helpOf }: SectionProps) {
  const { isSubmitting, changeDetails } = cardToCard;
  const row = (channel: keyof typeof receiptPolicy) => ({
    label: paymentChannelLabels[channel],
    value: receiptPolicy[channel],
    disabled: isSubmitting,
    onChange: (policy: ReceiptPolicy) =>
      changeDetails({ receiptPolicy: { ...receiptPolicy, [channel]: policy } }),
  });
  return (
    <SettingsCard className="gap-4">
      <LabelRow label="رسید پرداخت" {...helpOf("receipt")} />
      <PolicyRow {...row("storefront")} />
      <PolicyRow {...row("bot")} />
    </SettingsCard>
  );
}

type PolicyRowProps = {
  label: string;
  value: ReceiptPolicy;
  onChange: (policy: ReceiptPolicy) => void;
  disabled: boolean;
};

function PolicyRow({ label, ...choice }: PolicyRowProps) {
  return (
    <View className="gap-2">
      <Text>{label}</Text>
      <RadioPills
        {...choice}
        label={label}
        options={RECEIPT_POLICIES.map((value) => ({ value, label: POLICY_LABELS[value] }))}
      />
    </View>
  );
}
