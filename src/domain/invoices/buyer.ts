import type { InvoiceRecord } from "./records";

type Parties = Pick<InvoiceRecord, "buyerSnapshot" | "customer">;

/** Returns the name written on the invoice, else the linked customer's. */
export function buyerDisplayName({ buyerSnapshot, customer }: Parties): string | null {
  const fullName = [customer?.firstName, customer?.lastName].filter(Boolean).join(" ");
  return buyerSnapshot?.name?.trim() || customer?.legalName?.trim() || fullName.trim() || null;
}

/** Prefers the number written on the invoice, which may belong to the person who collects the goods. */
export function buyerMobile({ buyerSnapshot, customer }: Parties): string | null {
  return buyerSnapshot?.mobile?.trim() || customer?.mobile?.trim() || null;
}
