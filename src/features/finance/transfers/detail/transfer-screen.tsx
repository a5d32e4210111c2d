/*
 * Loads one transfer by the id in the route and lays out its page: the amount and status, the
 * reversal, the accounts, the fee and the remaining facts. `FinanceRecordScreen` gets the query
 * and calls the render function with the transfer, so the parts below it work on a loaded record.
 * They take the whole transfer and pick out what they need.
 */
import { useLocalSearchParams } from "expo-router";
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import type { TreasuryTransfer } from "@/domain/accounting/document-records";
import { parseMoney } from "@/domain/accounting/money-values";
import { formatJalaliLabel, toPersianNumber } from "@/domain/dates/finance-labels";
import { FINANCE_ROUTES } from "../../core/routes";
import { useTransfer } from "../../documents/api";
import { AmountRows } from "../../documents/detail/amount-rows";
import { DocumentFacts, journalEntryFact } from "../../documents/detail/document-facts";
import { DocumentHero } from "../../documents/detail/document-hero";
import { FinanceRecordScreen } from "../../kit/record-screen";
import { FinanceSection } from "../../kit/section";
import { DocumentStatusChip } from "../../kit/status-chip";
import { MoneyPath } from "./money-path";
import { TransferReversal } from "./transfer-reversal";

/** Shows a transfer of money between two of the shop's accounts. */
export function TransferScreen() {
  const params = useLocalSearchParams<{ transferId: string | string[] }>();
  // A route parameter can be a string or an array of strings. Wrapping and flattening handles
  // both: "7" and ["7", "8"] each give "7".
  const query = useTransfer([params.transferId].flat()[0]);
  // The number is known only after loading, so the title starts without it. The reversal sheet
  // uses the same title in its text.
  const title = query.data ? `انتقال ${toPersianNumber(query.data.number)}` : "انتقال";
  return (
    <FinanceRecordScreen
      query={query}
      title={title}
      icon={ArrowLeftRight}
      fallbackHref={FINANCE_ROUTES.documents}
    >
      {(transfer) => (
        <>
          <DocumentHero
            label="جابه‌جایی پول بین حساب‌های خودتان"
            amount={transfer.amount}
            tone="plain"
            isReversed={transfer.status === "REVERSED"}
            event={transfer.event}
          >
            <DocumentStatusChip status={transfer.status} />
          </DocumentHero>
          <TransferReversal transfer={transfer} title={title} />
          <MoneyPath transfer={transfer} />
          <Amounts transfer={transfer} />
          <Details transfer={transfer} />
        </>
      )}
    </FinanceRecordScreen>
  );
}

type TransferProps = { transfer: TreasuryTransfer };

/**
 * Without a fee the section is left out, since the hero already shows the transferred amount. With
 * a fee, the rows explain why the source account lost more than that; `totalOut` is taken from the
 * transfer and not added up here.
 */
function Amounts({ transfer: { amount, feeAmount, totalOut } }: TransferProps) {
  if (parseMoney(feeAmount) <= 0) return null;
  return (
    <FinanceSection title="مبلغ‌ها">
      <AmountRows
        rows={[
          { key: "amount", title: "مبلغ انتقال", amount },
          {
            key: "fee",
            title: "کارمزد",
            subtitle: "هزینهٔ بانکی؛ از حساب مبدأ کم شد",
            amount: feeAmount,
          },
          { key: "out", title: "کسر از حساب مبدأ", amount: totalOut },
        ]}
      />
    </FinanceSection>
  );
}

/**
 * `Partial` makes each lookup possibly undefined, so the compiler has the caller deal with an
 * origin that has no text here.
 */
const ORIGINS: Readonly<Partial<Record<string, string>>> = {
  TILL_CASH_MOVEMENT: "برداشت یا ورود وجه در صندوق فروش",
  PETTY_CASH_SETTLEMENT: "تسویهٔ تنخواه",
};

/**
 * Optional facts are joined with `&&`, so a missing one leaves a falsy entry in the list instead
 * of a label without a value. The reference is marked `ltr` and keeps its digits as they are,
 * while the number and description get Persian ones.
 */
function Details({ transfer }: TransferProps) {
  const { number, effectiveDate, reference, description, origin, shift, journalEntry } = transfer;
  const originText = ORIGINS[origin ?? ""];
  return (
    <DocumentFacts
      facts={[
        { label: "شماره", value: toPersianNumber(number) },
        { label: "تاریخ", value: formatJalaliLabel(effectiveDate) },
        reference && { label: "شمارهٔ پیگیری", value: reference, ltr: true },
        description && { label: "شرح", value: toPersianNumber(description) },
        originText && { label: "منشأ", value: originText },
        shift && { label: "شیفت صندوق فروش", value: shiftText(transfer) },
        journalEntryFact(journalEntry),
      ]}
    />
  );
}

/**
 * The shift names its drawer by account id, so the name is looked up in the transfer's two
 * accounts. If neither has that id, the text speaks of a shift without naming a drawer.
 */
function shiftText({ shift, fromAccount, toAccount }: TreasuryTransfer): string {
  const drawer = [fromAccount, toAccount].find(({ id }) => id === shift?.financialAccountId);
  return drawer ? `در نقد شیفت «${drawer.name}»` : "در نقد یک شیفت";
}
