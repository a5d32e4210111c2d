/*
 * Turns a cheque record into labelled rows for display. It first builds a fixed list in which
 * values may be missing, then drops the rows without one, so the order of the list is the order on
 * screen.
 */
import { voucherNumberLabel } from "@/domain/accounting/document-status";
import type { ChequeRecord } from "@/domain/accounting/records";
import { dueLabel, formatJalaliLabel, toPersianNumber } from "@/domain/dates/finance-labels";
import { FINANCE_ROUTES } from "../../core/routes";
import { isChequeWaiting } from "./cheque-status";

export type ChequeFact = {
  label: string;
  value: string;
  ltr?: boolean;
  /** The route that opens when the row is pressed. */
  path?: string;
};

/** Returns the details of a cheque, one per row, without empty ones. */
export function chequeFacts(cheque: ChequeRecord): ChequeFact[] {
  const { party, dueDate, status, holdingAccount, payee, origin } = cheque;
  // The direction decides several labels. Any value other than "RECEIVED" is worded as an issued
  // cheque.
  const isReceived = cheque.direction === "RECEIVED";
  // The dash keeps the due date row in the list, as an empty value would be filtered out at the
  // end.
  const dueDay = formatJalaliLabel(dueDate) || "—";
  // The wider element type lets optional fields go in as they are. Only a waiting cheque gets the
  // distance to its due date in parentheses. The origin row is spread in conditionally because its
  // text reads fields of `origin`, which may be absent.
  const facts: (ChequeFact | { label: string; value?: string | null; ltr?: boolean })[] = [
    {
      label: isReceived ? "از طرف" : "در وجه",
      value: party.displayName,
      path: party.id && FINANCE_ROUTES.party(party.id),
    },
    { label: "شمارهٔ چک", value: toPersianNumber(cheque.number) },
    { label: "شناسهٔ صیاد", value: cheque.sayadId, ltr: true },
    { label: "بانک", value: cheque.bankName },
    { label: "شعبه", value: cheque.bankBranch },
    { label: "شمارهٔ حساب", value: cheque.accountNumber, ltr: true },
    { label: "صاحب حساب", value: cheque.ownerName },
    {
      label: "سررسید",
      value: isChequeWaiting(status) ? `${dueDay} (${dueLabel(cheque.daysToDue)})` : dueDay,
    },
    { label: "تاریخ صدور", value: formatJalaliLabel(cheque.issueDate) },
    { label: isReceived ? "محل نگهداری" : "بانک صادرکننده", value: holdingAccount?.name },
    { label: "نوع", value: cheque.kind === "GUARANTEE" ? "ضمانتی" : "عادی" },
    { label: "جهت", value: isReceived ? "دریافتی" : "پرداختی" },
    { label: "خرج شده به", value: payee?.displayName },
    ...(origin
      ? [
          {
            label: "سند مبدأ",
            value: `${isReceived ? "دریافت" : "پرداخت"} ${voucherNumberLabel({ model: origin.model, number: origin.voucherNumber })}`,
            path: FINANCE_ROUTES.voucher(origin.voucherId),
          },
        ]
      : []),
    { label: "توضیحات", value: cheque.notes },
  ];
  // Null, undefined and empty strings are all dropped, and the type guard tells TypeScript that
  // the remaining values are strings.
  return facts.filter((fact): fact is ChequeFact => Boolean(fact.value));
}
