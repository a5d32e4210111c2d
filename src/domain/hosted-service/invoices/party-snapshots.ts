/*
 * Defines the party details stored with an invoice and covers both ways of getting them. New
 * snapshots are built from a customer or from the invoice settings, and stored ones are read back
 * through normalizeInvoicePartySnapshots. The types are derived from the schemas, so both ways end
 * in the same shape.
 */
import { z } from "zod";
import type { InvoiceCustomer } from "@/domain/invoices/records";
import type { InvoiceSettings } from "@/domain/invoices/settings";

// The copies of the seller, the buyer and the bank accounts that are stored with an invoice. Unknown fields are kept.

const LEGAL_TYPES = ["INDIVIDUAL", "COMPANY"] as const;
/**
 * Null and missing both become "", so readers need no null check. A value that is not a string,
 * such as a number, still fails.
 */
const text = z
  .string()
  .nullish()
  .transform((value) => value ?? "");
/**
 * Like text, but keeps the absence of a value visible as null.
 */
const textOrNull = z
  .string()
  .nullish()
  .transform((value) => value ?? null);

/**
 * A missing or unknown legalType becomes INDIVIDUAL here, so a seller always has one of the two
 * types.
 */
const SellerSnapshotSchema = z.looseObject({
  name: text,
  legalType: z.enum(LEGAL_TYPES).catch("INDIVIDUAL"),
  economicCode: text,
  nationalId: text,
  registrationNumber: text,
  phone: text,
  address: text,
  postalCode: text,
});

/**
 * Unlike the seller, a buyer whose type is missing or unknown gets null, which stays distinct from
 * INDIVIDUAL.
 */
const BuyerSnapshotSchema = z.looseObject({
  name: text,
  legalType: z.enum(LEGAL_TYPES).nullable().catch(null),
  mobile: textOrNull,
  nationalId: textOrNull,
  economicCode: textOrNull,
  registrationNumber: textOrNull,
  address: textOrNull,
  postalCode: textOrNull,
});

const BankAccountSnapshotSchema = z.looseObject({
  id: text,
  bankName: text,
  holderName: text,
  cardNumber: text,
  iban: text,
  accountNumber: text,
});

/**
 * This outer object is not loose, so a whole invoice can be passed in and only these three fields
 * come out. A missing snapshot becomes null, while an empty list of accounts stays an empty list.
 */
const StoredSnapshotsSchema = z.object({
  buyerSnapshot: BuyerSnapshotSchema.nullish().transform((value) => value ?? null),
  sellerSnapshot: SellerSnapshotSchema.nullish().transform((value) => value ?? null),
  bankAccountsSnapshot: z
    .array(BankAccountSnapshotSchema)
    .nullish()
    .transform((value) => value ?? null),
});

export type SellerSnapshot = z.output<typeof SellerSnapshotSchema>;
export type BuyerSnapshot = z.output<typeof BuyerSnapshotSchema>;
export type BankAccountSnapshot = z.output<typeof BankAccountSnapshotSchema>;
export type InvoicePartySnapshots = z.output<typeof StoredSnapshotsSchema>;

/** The snapshots as stored with an invoice, not validated yet. */
export type StoredPartySnapshots = { [Name in keyof InvoicePartySnapshots]?: unknown };

/** A customer with the additional details that an official invoice requires. */
export type BilledCustomer = InvoiceCustomer & {
  legalType?: BuyerSnapshot["legalType"];
  nationalId?: string | null;
  economicCode?: string | null;
  registrationNumber?: string | null;
  legalAddress?: string | null;
  legalPostalCode?: string | null;
};

/** Throws if a field of a stored snapshot has the wrong type. An invalid `legalType` gets a default instead. */
export function normalizeInvoicePartySnapshots(invoice: StoredPartySnapshots): InvoicePartySnapshots {
  return StoredSnapshotsSchema.parse(invoice);
}

export function buyerSnapshotFromCustomer(customer: BilledCustomer | null | undefined): BuyerSnapshot | null {
  if (!customer) return null;
  // Dropping empty parts before joining avoids a stray space when only one of the names is known.
  const fullName = [customer.firstName, customer.lastName].filter(Boolean).join(" ").trim();
  // The name is the first of these that is available: legal name, full name, mobile number, then a
  // general word for a customer. A legal name of only spaces is trimmed to "" and passed over.
  return {
    name: customer.legalName?.trim() || fullName || (customer.mobile ?? "مشتری"),
    legalType: customer.legalType ?? null,
    mobile: customer.mobile ?? null,
    nationalId: customer.nationalId ?? null,
    economicCode: customer.economicCode ?? null,
    registrationNumber: customer.registrationNumber ?? null,
    address: customer.legalAddress ?? null,
    postalCode: customer.legalPostalCode ?? null,
  };
}

export function sellerSnapshotFromSettings(
  { seller }: InvoiceSettings,
  businessName: string | null | undefined,
): SellerSnapshot {
  // The name must come after the spread to replace the one from the settings. An empty seller name
  // falls back to the business name, and then to "".
  return { ...seller, name: seller.name || businessName || "" };
}

export function bankAccountSnapshotsFromSettings(
  { bankAccounts }: InvoiceSettings,
  chosenIds: readonly string[] | null | undefined,
): BankAccountSnapshot[] {
  // The result follows the order of the settings, not that of chosenIds. No chosen ids means no
  // accounts, and an inactive account is left out even if it was chosen.
  return bankAccounts
    .filter(({ active, id }) => active && chosenIds?.includes(id))
    .map(({ id, bankName, holderName, cardNumber, iban, accountNumber }) => ({
      id,
      bankName,
      holderName,
      cardNumber,
      iban,
      accountNumber,
    }));
}
