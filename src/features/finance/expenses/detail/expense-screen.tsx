/*
 * Loads the expense named in the route and lays it out from top to bottom as amount, actions,
 * settlement, facts and lines. `ExpenseScreen` owns the query, and `FinanceRecordScreen` hands the
 * loaded document to the render function. The sections below it keep no state and derive what they
 * show from that one `expense`, so they change together when the query brings new data.
 */
import { useLocalSearchParams } from "expo-router";
import Hourglass from "lucide-react-native/icons/hourglass";
import Receipt from "lucide-react-native/icons/receipt";
import type { ExpenseDocument } from "@/domain/accounting/document-records";
import { parseMoney } from "@/domain/accounting/money-values";
import { formatJalaliLabel, toPersianNumber } from "@/domain/dates/finance-labels";
import { StatusChip } from "@/ui/list/status-chip";
import { FINANCE_ROUTES } from "../../core/routes";
import { useExpense } from "../../documents/api";
import { AmountRows } from "../../documents/detail/amount-rows";
import { DocumentFacts, journalEntryFact } from "../../documents/detail/document-facts";
import { DocumentHero } from "../../documents/detail/document-hero";
import { expensePaymentCaption } from "../../documents/expense-payment";
import { joined } from "../../documents/joined";
import { FinanceRecordScreen } from "../../kit/record-screen";
import { FinanceSection } from "../../kit/section";
import { DocumentStatusChip } from "../../kit/status-chip";
import { ExpenseActions } from "./expense-actions";
import { Lines } from "./expense-lines";

/** Shows one expense document. Its `kind` says whether it records an expense or income. */
export function ExpenseScreen() {
  const params = useLocalSearchParams<{ expenseId: string | string[] }>();
  // The parameter can be a string or an array. Wrapping and flattening gives a flat list in both
  // cases: "12" becomes ["12"], and ["12", "13"] stays as it is, so the id is "12" either way. A
  // missing parameter gives undefined.
  const query = useExpense([params.expenseId].flat()[0]);
  // The frame needs a title even without data, so it is made outside the render function, with a
  // general name as the fallback. `ExpenseActions` reuses it in its confirmation texts.
  const title = query.data ? `${query.data.kindLabel} ${toPersianNumber(query.data.number)}` : "سند هزینه";
  return (
    <FinanceRecordScreen query={query} title={title} icon={Receipt} fallbackHref={FINANCE_ROUTES.documents}>
      {(expense) => (
        <>
          <Hero expense={expense} />
          <ExpenseActions expense={expense} title={title} />
          <Settlement expense={expense} />
          <Details expense={expense} />
          <Lines expense={expense} />
        </>
      )}
    </FinanceRecordScreen>
  );
}

type ExpenseProps = { expense: ExpenseDocument };

function Hero({ expense }: ExpenseProps) {
  const { kind, kindLabel, status, description, accountsSummary, total, remaining, event } = expense;
  // False when nothing remains, otherwise the caption from `expensePaymentCaption`. The chip
  // appears only if that caption is not empty, so a positive remainder alone is not enough.
  const owed = parseMoney(remaining) > 0 && expensePaymentCaption(expense);
  return (
    <DocumentHero
      label={toPersianNumber(description || joined(kindLabel, accountsSummary))}
      amount={total}
      tone={kind === "INCOME" ? "in" : "out"}
      isReversed={status === "REVERSED"}
      reversal={expense}
      event={event}
    >
      <DocumentStatusChip status={status} />
      {owed ? <StatusChip icon={Hourglass} tone="warning" label={owed} className="self-end" /> : null}
    </DocumentHero>
  );
}

/** How much of an expense on credit has been paid, how much is still owed, and to whom. */
function Settlement({ expense: { isCredit, status, paidAmount, remaining, party } }: ExpenseProps) {
  // A draft on credit is left out until it is posted. A reversed one still passes this test and
  // keeps showing its amounts.
  if (!isCredit || status === "DRAFT") return null;
  return (
    <FinanceSection title="پرداخت نسیه">
      <AmountRows
        rows={[
          { key: "paid", title: "پرداخت‌شده", amount: paidAmount },
          {
            key: "remaining",
            title: "مانده",
            subtitle: party ? `بدهی به ${party.displayName}` : undefined,
            amount: remaining,
          },
        ]}
      />
    </FinanceSection>
  );
}

function Details({ expense }: ExpenseProps) {
  const { number, effectiveDate, kind, kindLabel, party, paidFromAccount, isCredit, journalEntry } = expense;
  const isIncome = kind === "INCOME";
  // Facts that do not apply stay in the list as empty values, such as a null `party`, so
  // `DocumentFacts` has to accept them. An account takes precedence over `isCredit`: a document
  // with both shows the account, and one with neither shows no payment fact.
  return (
    <DocumentFacts
      facts={[
        { label: "شماره", value: toPersianNumber(number) },
        { label: "تاریخ", value: formatJalaliLabel(effectiveDate) },
        { label: "نوع", value: kindLabel },
        party && {
          label: isIncome ? "از طرف" : "طرف حساب",
          value: party.displayName,
          path: FINANCE_ROUTES.party(party.id),
        },
        paidFromAccount
          ? {
              label: isIncome ? "دریافت به" : "پرداخت از",
              value: paidFromAccount.name,
              path: FINANCE_ROUTES.account(paidFromAccount.id),
            }
          : isCredit && { label: "پرداخت", value: "نسیه" },
        journalEntryFact(journalEntry),
      ]}
    />
  );
}
