import type { TreasuryVoucher, VoucherAllocation, VoucherLine } from "@/domain/accounting/document-records";
import { parseMoney } from "@/domain/accounting/money-values";
import { formatJalaliLabel, toPersianNumber } from "@/domain/dates/finance-labels";
import { COUNTER_ROLE_OPTIONS } from "../vouchers/voucher-options";
import { joined } from "./joined";

/** Labels for the counter roles, which say what a voucher without a party is for. */
export const COUNTER_ROLE_LABELS: Readonly<Partial<Record<string, string>>> = Object.fromEntries(
  Object.values(COUNTER_ROLE_OPTIONS)
    .flat()
    .map(({ value, label }) => [value, label]),
);

export function voucherTitle({ model, directionLabel, number }: TreasuryVoucher): string {
  const title = `${directionLabel} ${toPersianNumber(number)}`;
  return model === "PAYMENT" ? title : `سند خزانهٔ ${title}`;
}

export function voucherCounterLabel({
  counterAccount,
  counterRole,
}: Pick<TreasuryVoucher, "counterAccount" | "counterRole">): string | null {
  if (!counterAccount) return COUNTER_ROLE_LABELS[counterRole ?? ""] ?? null;
  const { code, name, detail } = counterAccount;
  return joined(`${toPersianNumber(code)} ${name}`, detail?.name);
}

export function voucherMethodsLabel({ lines }: Pick<TreasuryVoucher, "lines">): string {
  return [...new Set(lines.map(({ methodLabel }) => methodLabel).filter(Boolean))].join("، ");
}

/** Whether some of the money is left for the party's next invoice. False without a party, as no invoice will follow. */
export function awaitsInvoice({ party, unallocated }: TreasuryVoucher): boolean {
  return Boolean(party) && parseMoney(unallocated) > 0;
}

/** The number of the settled document, such as an invoice; if missing, whether the shop or the party owed the money. */
export function allocationTitle({ documentNo, side }: VoucherAllocation): string {
  if (documentNo) return toPersianNumber(documentNo);
  return side === "PAYABLE" ? "بدهی به شخص" : "طلب از شخص";
}

export function voucherLineDetail({
  financialAccount,
  cheque,
  endorsed,
  reference,
  note,
}: VoucherLine): string {
  return joined(
    financialAccount?.name,
    cheque && `چک ${toPersianNumber(cheque.number)}`,
    cheque?.bankName,
    cheque && `سررسید ${formatJalaliLabel(cheque.dueDate)}`,
    endorsed && "خرج چک",
    reference && `پیگیری ${toPersianNumber(reference)}`,
    note,
  );
}

export function canSendVoucherSms({ status, party }: Pick<TreasuryVoucher, "status" | "party">): boolean {
  return status === "POSTED" && party !== null && party !== undefined;
}
