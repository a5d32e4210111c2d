/*
 * Builds a tolerant Zod schema from small helpers that replace bad input, and runs stored settings
 * and, at load time, the defaults through the same function. Fields fall back one at a time, so a
 * broken value does not cost the valid ones beside it. The exported types are taken from the
 * schema's output and describe settings after the defaults are filled in.
 */
import { z } from "zod";
import { INVOICE_PAGE_SIZE_IDS, INVOICE_TEMPLATE_IDS } from "./page-sizes";

// Turns stored settings of any shape into complete ones: a missing or invalid field gets its default. Yes/no fields
// accept any value: even the text "no" becomes true.

const isObject = (value: unknown) => typeof value === "object" && value !== null && !Array.isArray(value);
/**
 * Swaps anything but an object for `{}` before the inner schema runs, so that its fields take
 * their defaults instead of the parse failing.
 */
const record = <T extends z.ZodObject>(schema: T) =>
  z
    .unknown()
    .optional()
    .transform((value) => (isObject(value) ? value : {}))
    .pipe(schema);
/**
 * Only a value that is not a string gets the fallback; a stored blank text is valid and stays
 * blank.
 */
const text = (fallback = "") => z.string().trim().catch(fallback);
/**
 * `??` gives null and undefined the fallback, while a stored false or 0 stays false even where the
 * fallback is true.
 */
const flag = (fallback: boolean) =>
  z
    .unknown()
    .optional()
    .transform((value) => Boolean(value ?? fallback));
const assetId = z.string().trim().min(1).nullable().catch(null);

const SellerSchema = z.object({
  name: text(),
  legalType: z.enum(["INDIVIDUAL", "COMPANY"]).catch("INDIVIDUAL"),
  economicCode: text(),
  nationalId: text(),
  registrationNumber: text(),
  phone: text(),
  address: text(),
  postalCode: text(),
});

const BankAccountSchema = z.object({
  id: text(),
  bankName: text(),
  holderName: text(),
  cardNumber: text(),
  iban: text(),
  accountNumber: text(),
  active: flag(true),
  showByDefault: flag(true),
});

const BankAccountsSchema = z
  .array(z.unknown())
  .catch([])
  .transform((accounts) =>
    accounts.filter(isObject).map((account, index) => {
      // Looks at the raw account, because `read.id` is text in either case and no longer shows
      // whether an id was stored.
      const named = typeof (account as { id?: unknown }).id === "string";
      const read = BankAccountSchema.parse(account);
      // The number is the position after non-objects were dropped: in [null, {}, {}] the two
      // accounts become acc-1 and acc-2.
      return named ? read : { ...read, id: `acc-${index + 1}` };
    }),
  );

/**
 * Ranges are enforced by falling back, not by clamping: a tax rate of 120 becomes 10, not 100.
 */
const InvoiceSettingsSchema = z.object({
  seller: record(SellerSchema),
  logoAssetId: assetId,
  stampAssetId: assetId,
  bankAccounts: BankAccountsSchema,
  defaultTemplate: z.enum(INVOICE_TEMPLATE_IDS).catch("informal"),
  defaultPageSize: z.enum(INVOICE_PAGE_SIZE_IDS).catch("A4"),
  defaultShowStamp: flag(false),
  defaultPaymentType: z.enum(["CASH", "CREDIT"]).catch("CASH"),
  defaultTaxRatePercent: z.number().min(0).max(100).catch(10),
  footerNote: text(),
  invoiceNumberPrefix: text(),
  proformaNumberPrefix: text("پ‌ف-"),
});

export type InvoiceSettings = z.output<typeof InvoiceSettingsSchema>;
export type InvoiceBankAccount = z.output<typeof BankAccountSchema>;

export function resolveInvoiceSettings(stored: unknown): InvoiceSettings {
  return InvoiceSettingsSchema.parse(isObject(stored) ? stored : {});
}

export const DEFAULT_INVOICE_SETTINGS: Readonly<InvoiceSettings> = resolveInvoiceSettings(null);
