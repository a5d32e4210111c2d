import type { ChequeRecord } from "@/domain/accounting/records";
import { toPersianNumber } from "@/domain/dates/finance-labels";

export function chequeIdentityLine({ number, bankName }: Pick<ChequeRecord, "number" | "bankName">): string {
  const cheque = `چک ${toPersianNumber(number)}`;
  return bankName ? `${cheque} · ${bankName}` : cheque;
}
