import type { ReactNode } from "react";
import { View } from "react-native";
import { formatJalali } from "@/domain/dates/format-jalali";
import { calendarDayDate, DEPOSIT_TOLERANCE } from "@/domain/orders/deposit";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit-labels";
import { INSTALLMENT_SALE_LABELS } from "@/domain/orders/installment";
import { OPEN_BALANCE_LABELS } from "@/domain/orders/open-balance";
import { formatOrderNumber } from "@/domain/orders/order-number";
import { useMoneyDisplay } from "@/money/money-display";
import { usePriceFormatter } from "@/money/price-formatter";
import { formatRateTime } from "@/money/reference-rates";
import { AlertLine } from "@/ui/alert-line";
import { Text } from "@/ui/text";
import { signedAmount } from "../adjustments/adjustment-rows";
import { InstallmentScheduleList } from "../installment/installment-schedule-list";
import { TitledCard, TitledCardRow } from "../kit/titled-card";
import { AmountRow } from "../payment/cards/amount-row";
import type { CompletedSale } from "../sale";

/** The details of the recorded sale below its total, such as the unpaid balance or the installments. */
export function ReceiptCards({ sale }: { sale: CompletedSale }) {
  const { exchange, deposit, credit, installment, adjustments = [], rates = [] } = sale;
  const { formatPrice } = usePriceFormatter();
  return (
    <>
      {exchange ? <ExchangeCard exchange={exchange} /> : null}
      {deposit ? <DepositCard deposit={deposit} /> : null}
      {credit ? <CreditCard credit={credit} /> : null}
      {installment ? (
        <Card title={`${INSTALLMENT_SALE_LABELS.installmentSale}، ${installment.termsName}`}>
          <AmountRow
            label={INSTALLMENT_SALE_LABELS.downPayment}
            value={formatPrice(installment.downPayment)}
            tone="text-money-in"
          />
          <InstallmentScheduleList
            rows={installment.schedule}
            financedAmount={installment.financedAmount}
            profitAmount={installment.totalAmount - installment.financedAmount}
            totalAmount={installment.totalAmount}
            formatPrice={formatPrice}
          />
        </Card>
      ) : null}
      {adjustments.length > 0 ? (
        <Card title="اضافات و کسورات">
          {adjustments.map(({ name, direction, amount }, index) => (
            <AmountRow
              key={`${name}-${
                // biome-ignore lint/suspicious/noArrayIndexKey: names may repeat, and the rows are never reordered
                index
              }`}
              label={name}
              value={signedAmount(direction, formatPrice(amount))}
            />
          ))}
        </Card>
      ) : null}
      {rates.length > 0 ? <RatesCard rates={rates} /> : null}
    </>
  );
}

function Card({ title, children }: { title: string; children: ReactNode }) {
  return (
    <TitledCard title={title}>
      <TitledCardRow>
        <View className="gap-2">{children}</View>
      </TitledCardRow>
    </TitledCard>
  );
}

function ExchangeCard({ exchange }: { exchange: NonNullable<CompletedSale["exchange"]> }) {
  const { formatPrice } = usePriceFormatter();
  const { returnTotal, toOrigin, saleTotal, paidIn, paidOut, onAccount, keptAsCredit } = exchange;
  const sums: [label: string, amount: number][] = [
    ["اعتبار برگشتی", returnTotal],
    ["تسویهٔ ماندهٔ فاکتور اصلی", toOrigin],
    ["فاکتور تازه", saleTotal],
    ["دریافت از مشتری", paidIn],
    ["پرداخت به مشتری", paidOut],
    ["مانده به حساب مشتری", onAccount],
    [DEPOSIT_LABELS.customerCredit, keptAsCredit],
  ];
  return (
    <Card title={`تعویض فاکتور ${formatOrderNumber(exchange.originNumber, "fa")}`}>
      {sums
        .filter(([, amount]) => amount > 0)
        .map(([label, amount]) => (
          <AmountRow key={label} label={label} value={formatPrice(amount)} />
        ))}
    </Card>
  );
}

function DepositCard({ deposit }: { deposit: NonNullable<CompletedSale["deposit"]> }) {
  const { formatPrice } = usePriceFormatter();
  const { number, currency, paid, remaining, dueDate, unreserved } = deposit;
  const isPaid = remaining <= DEPOSIT_TOLERANCE;
  return (
    <Card
      title={
        number == null
          ? DEPOSIT_LABELS.depositOrder
          : `${DEPOSIT_LABELS.depositOrder} ${formatOrderNumber(String(number), "fa")}`
      }
    >
      <AmountRow label={DEPOSIT_LABELS.paid} value={formatPrice(paid, currency)} tone="text-money-in" />
      {isPaid ? null : <AmountRow label="مانده تا تحویل" value={formatPrice(remaining, currency)} />}
      {dueDate ? (
        <AmountRow
          label={isPaid ? OPEN_BALANCE_LABELS.dueDate : DEPOSIT_LABELS.dueDate}
          value={formatJalali(calendarDayDate(dueDate))}
        />
      ) : null}
      {unreserved.length > 0 ? (
        <AlertLine text={`موجودی این کالاها کنار گذاشته نشد: ${unreserved.join("، ")}`} />
      ) : null}
    </Card>
  );
}

function CreditCard({ credit }: { credit: NonNullable<CompletedSale["credit"]> }) {
  const { formatPrice } = usePriceFormatter();
  return (
    <Card title="تسویه">
      <AmountRow label={DEPOSIT_LABELS.paid} value={formatPrice(credit.paid)} tone="text-money-in" />
      <AmountRow label="مانده به حساب مشتری" value={formatPrice(credit.remaining)} />
      {credit.uncertain ? (
        <AlertLine text="نتیجهٔ خرج اعتبار مشتری معلوم نیست؛ ماندهٔ حساب او را بررسی کنید." />
      ) : null}
    </Card>
  );
}

function RatesCard({ rates }: { rates: NonNullable<CompletedSale["rates"]> }) {
  const { format } = useMoneyDisplay();
  return (
    <Card title="نرخ روز">
      {rates.map(({ title, value, to, observedAt, isStale }) => (
        <View key={title}>
          <AmountRow label={title} value={format(value, to)} />
          <Text className="font-num text-[12px] text-muted-foreground">
            {isStale ? `${formatRateTime(observedAt)}؛ نرخ به‌روز نبود` : formatRateTime(observedAt)}
          </Text>
        </View>
      ))}
    </Card>
  );
}
