import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { Pressable, View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { DEPOSIT_TOLERANCE } from "@/domain/orders/deposit";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit-labels";
import { OPEN_BALANCE_LABELS } from "@/domain/orders/open-balance";
import { DepositDueDateField } from "@/features/orders/money-sheet/deposit-due-date-field";
import { AlertLine } from "@/ui/alert-line";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { Icon } from "@/ui/icon";
import { LockedNote } from "@/ui/locked-note";
import { Text } from "@/ui/text";
import { TitledCard, TitledCardDivider, TitledCardRow } from "../../kit/titled-card";
import { useSellFlowStore } from "../../store";
import type { PaymentStep } from "../use-payment-step";
import { AmountRow } from "./amount-row";

const CREDIT_SALE = "فروش نسیه";

/** Whether everything is paid. In this case, `RemainderCard` is shown only if the products are picked up later. */
const isPaid = ({ sums }: PaymentStep) => sums.remaining <= DEPOSIT_TOLERANCE;

/**
 * Shows how the unpaid part of the sale is settled: as customer debt, or as a deposit sale with a due date. If both are
 * possible, the user can choose. For a fully paid sale, the due date is when the products are picked up.
 */
export function RemainderCard({ step }: { step: PaymentStep }) {
  const { deposit, debt, sums, formatPrice } = step;
  const canTakeDeposit = useCanTakeDeposit();
  const remaining = formatPrice(sums.remaining);
  const whatComes = isPaid(step) ? "کالا در موعد" : `${remaining} تا موعد تسویه دریافت و کالا`;
  return (
    <TitledCard title={deposit ? DEPOSIT_LABELS.deposit : CREDIT_SALE}>
      {debt.canBeDeposit ? <CreditOrDeposit step={step} /> : null}
      <TitledCardRow>
        <Text className="mb-3 font-num text-[13px] text-muted-foreground">
          {deposit
            ? `کالا برای مشتری کنار گذاشته می‌شود و فروش هنوز ثبت نمی‌شود؛ ${whatComes} تحویل می‌شود («${OPEN_BALANCE_LABELS.title}»).`
            : `این فروش نسیه ثبت می‌شود؛ ${remaining} به حساب مشتری می‌رود و سقف اعتبار او بررسی می‌شود.`}
        </Text>
        <View className="gap-2">
          <AmountRow label={DEPOSIT_LABELS.paid} value={formatPrice(sums.paid)} tone="text-money-in" />
          {isPaid(step) ? null : (
            <AmountRow label={deposit ? "مانده تا تحویل" : "مانده به حساب مشتری"} value={remaining} />
          )}
          {debt.isDepositToSend && canTakeDeposit ? (
            <Text className="text-[12px] text-muted-foreground">
              بیعانه با «آنلاین» ثبت نمی‌شود؛ برای بیعانه، «حضوری» را بزنید و نشانی را در «توضیحات سفارش»
              بنویسید.
            </Text>
          ) : null}
        </View>
      </TitledCardRow>
      {deposit ? <DueDate step={step} {...deposit} /> : null}
    </TitledCard>
  );
}

function useCanTakeDeposit() {
  const { can, unknown } = usePermissions();
  return unknown || can("payments.record");
}

function CreditOrDeposit({ step }: { step: PaymentStep }) {
  const { deposit, chooseDeposit } = step;
  const canTakeDeposit = useCanTakeDeposit();
  return (
    <>
      <TitledCardRow>
        {isPaid(step) ? null : <Text className="mb-2 text-[13px] text-muted-foreground">تسویهٔ مانده</Text>}
        {canTakeDeposit || deposit ? (
          <View className="flex-row-reverse flex-wrap gap-2">
            <ChoiceChip
              label={isPaid(step) ? "تحویل همین حالا" : "نسیه"}
              accessibilityLabel={isPaid(step) ? undefined : "ماندهٔ فروش نسیه شود"}
              selected={!deposit}
              onPress={() => chooseDeposit(false)}
            />
            {canTakeDeposit ? (
              <ChoiceChip
                label={DEPOSIT_LABELS.deposit}
                accessibilityLabel="ثبت با بیعانه و موعد تسویه"
                selected={Boolean(deposit)}
                onPress={() => chooseDeposit(true)}
              />
            ) : null}
          </View>
        ) : (
          <LockedNote text="ثبت «بیعانه» دسترسی «ثبت دریافت روی فاکتور» می‌خواهد." />
        )}
      </TitledCardRow>
      <TitledCardDivider />
    </>
  );
}

type DueDateProps = { step: PaymentStep } & NonNullable<PaymentStep["deposit"]>;

function DueDate({ step, problem, otherWay }: DueDateProps) {
  const { depositDueDate, recording } = step;
  const setDepositDueDate = useSellFlowStore((sale) => sale.setDepositDueDate);
  const warning = [problem, otherWay].filter(Boolean).join("؛ یا ") || recording.refusalMessage;
  const label = isPaid(step) ? OPEN_BALANCE_LABELS.dueDate : DEPOSIT_LABELS.dueDate;
  return (
    <>
      <TitledCardDivider />
      <TitledCardRow>
        <Text className="mb-2 text-[13px] text-muted-foreground">{label}</Text>
        <DepositDueDateField
          label={label}
          value={depositDueDate}
          onChange={(day) => {
            recording.clearRefusal();
            setDepositDueDate(day);
          }}
        />
        {warning ? <AlertLine className="mt-3" text={warning} /> : null}
      </TitledCardRow>
    </>
  );
}

/** Shown when part of the sale stays unpaid, but no customer is selected who could owe it. */
export function WalkInRemainderCard({ onSelectCustomer }: { onSelectCustomer: () => void }) {
  return (
    <TitledCard title={CREDIT_SALE}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="انتخاب مشتری برای فروش نسیه"
        onPress={onSelectCustomer}
        className="flex-row-reverse items-center gap-3 px-4 py-3 active:opacity-70"
      >
        <View className="min-w-0 flex-1">
          <Text className="font-medium">پرداخت ناقص بدون مشتری</Text>
          <Text className="text-[12px] text-muted-foreground">
            فروش نسیه فقط به مشتری ثبت‌شده؛ مشتری را انتخاب کنید یا کل مبلغ را دریافت کنید.
          </Text>
        </View>
        <Icon as={ChevronLeft} color="mutedForeground" />
      </Pressable>
    </TitledCard>
  );
}
