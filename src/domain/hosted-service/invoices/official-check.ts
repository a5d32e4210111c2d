/*
 * Decides whether an invoice carries the seller, buyer and line details required of an official
 * one. Each part is turned into a list of rules whose outcome is already worked out, and
 * validateOfficialInvoice keeps those that failed. The missing fields are therefore listed in a
 * fixed order: seller, buyer, then lines.
 */
import { toPersianDigits } from "@/domain/invoices/format";
import type { BuyerSnapshot, SellerSnapshot } from "./party-snapshots";

export interface OfficialInvoiceParts {
  seller: SellerSnapshot;
  buyer: BuyerSnapshot | null;
  lines: readonly { nationalId?: string | null; name: string }[];
}

/**
 * The key is a path such as "lines.0.nationalId" that code can match; the label is the Persian
 * text for people.
 */
export interface MissingInvoiceField {
  key: string;
  label: string;
}

type Rule = [key: string, isMet: boolean, label: string];

/** Checks an official invoice and returns the required fields that are missing or invalid. */
export function validateOfficialInvoice({ seller, buyer, lines }: OfficialInvoiceParts): {
  ok: boolean;
  missing: MissingInvoiceField[];
} {
  const missing = [...sellerRules(seller), ...buyerRules(buyer), ...lineRules(lines)]
    .filter(([, isMet]) => !isMet)
    .map(([key, , label]) => ({ key, label }));
  return { ok: missing.length === 0, missing };
}

/**
 * Takes any value, so null, undefined and strings of only spaces all count as not filled.
 */
const isFilled = (value: unknown) => typeof value === "string" && value.trim() !== "";
/** Counts only Latin digits, because the tax office accepts no others. */
const digitCount = (value: string | null | undefined) => (value ?? "").replace(/[^0-9]/g, "").length;

function sellerRules(seller: SellerSnapshot): Rule[] {
  const isCompany = seller.legalType === "COMPANY";
  // Other characters are dropped before counting, so "12345-67890" has ten digits, while a code in
  // Persian digits has none.
  const codeLength = digitCount(seller.economicCode);
  // The registration number rule is met at once for a seller that is not a company, so it is
  // reported only for companies.
  return [
    ["seller.name", isFilled(seller.name), "نام فروشنده"],
    ["seller.economicCode", codeLength >= 10 && codeLength <= 14, "کد اقتصادی ۱۰ تا ۱۴ رقمی فروشنده"],
    ["seller.nationalId", isFilled(seller.nationalId), isCompany ? "شناسه ملی فروشنده" : "کد ملی فروشنده"],
    ["seller.registrationNumber", !isCompany || isFilled(seller.registrationNumber), "شماره ثبت فروشنده"],
    ["seller.address", isFilled(seller.address), "نشانی فروشنده"],
    ["seller.postalCode", isFilled(seller.postalCode), "کد پستی فروشنده"],
    ["seller.phone", isFilled(seller.phone), "تلفن فروشنده"],
  ];
}

function buyerRules(buyer: BuyerSnapshot | null): Rule[] {
  // Without a named buyer only the name is reported. The other buyer fields appear in the list
  // once a name is there.
  if (!buyer || !isFilled(buyer.name)) return [["buyer.name", false, "نام خریدار"]];
  const place: Rule[] = [
    ["buyer.address", isFilled(buyer.address), "نشانی خریدار"],
    ["buyer.postalCode", isFilled(buyer.postalCode), "کد پستی خریدار"],
  ];
  const idLength = digitCount(buyer.nationalId);
  // A null legalType is treated as a person: ten digits are needed, and neither an economic code
  // nor a registration number is asked for.
  if (buyer.legalType !== "COMPANY") {
    return [["buyer.nationalId", idLength === 10, "کد ملی ۱۰ رقمی خریدار"], ...place];
  }
  return [
    ["buyer.nationalId", idLength === 11, "شناسه ملی ۱۱ رقمی خریدار"],
    ["buyer.economicCode", isFilled(buyer.economicCode), "کد اقتصادی خریدار"],
    ["buyer.registrationNumber", isFilled(buyer.registrationNumber), "شماره ثبت خریدار"],
    ...place,
  ];
}

/**
 * Keys count lines from 0 and labels from 1, so the third line has the key "lines.2.nationalId"
 * and the label number ۳. An empty list adds no rules.
 */
const lineRules = (lines: OfficialInvoiceParts["lines"]): Rule[] =>
  lines.map(({ nationalId, name }, index) => [
    `lines.${index}.nationalId`,
    digitCount(nationalId) === 13,
    `شناسه کالا/خدمت ۱۳ رقمی ردیف ${toPersianDigits(index + 1)} (${name})`,
  ]);
