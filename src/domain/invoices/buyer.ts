import type { InvoiceRecord } from "./records";

type Parties = Pick<InvoiceRecord, "buyerSnapshot" | "customer">;

/** The name as written on the invoice goes before that of the linked customer. */
export function buyerDisplayName({ buyerSnapshot, customer }: Parties): string | null {
  const fullName = [customer?.firstName, customer?.lastName].filter(Boolean).join(" ");
  return buyerSnapshot?.name?.trim() || customer?.legalName?.trim() || fullName.trim() || null;
}

/** So does the number, which may be that of whoever collects the goods. */
export function buyerMobile({ buyerSnapshot, customer }: Parties): string | null {
  return buyerSnapshot?.mobile?.trim() || customer?.mobile?.trim() || null;
}
