/*
 * Judges and converts the guarantees that a buyer offers for an installment sale.
 * `guaranteeDraftProblem` holds the rules for a complete entry and answers with a message for the
 * user, or with null if nothing is wrong. `guaranteeInputs` keeps the entries that pass it, and
 * `installmentSubmitProblem` uses the same check before a sale is saved, so both agree on what is
 * complete. A Sayad id is normalized both when it is checked and when it is sent.
 */
import { toLatinDigits } from "../text/digits";

export const INSTALLMENT_GUARANTEE_TYPE_LABELS = {
  CHEQUE: "چک ضمانت",
  PROMISSORY_NOTE: "سفته",
  GUARANTOR: "ضامن",
  OTHER: "سایر",
} as const;
export type InstallmentGuaranteeType = keyof typeof INSTALLMENT_GUARANTEE_TYPE_LABELS;
export const INSTALLMENT_GUARANTEE_TYPES = Object.keys(
  INSTALLMENT_GUARANTEE_TYPE_LABELS,
) as readonly InstallmentGuaranteeType[];

/** Returns the type's label, or that of `OTHER` if this version of the app does not know the type. */
export const guaranteeTypeLabel = (type: InstallmentGuaranteeType): string =>
  INSTALLMENT_GUARANTEE_TYPE_LABELS[type] ?? INSTALLMENT_GUARANTEE_TYPE_LABELS.OTHER;

export const INSTALLMENT_GUARANTEE_STATUS_LABELS = {
  HELD: "نزد فروشگاه",
  RETURNED: "مسترد شده",
  ENFORCED: "اجرا شده",
} as const;
export type InstallmentGuaranteeStatus = keyof typeof INSTALLMENT_GUARANTEE_STATUS_LABELS;
export const INSTALLMENT_GUARANTEE_STATUSES = Object.keys(
  INSTALLMENT_GUARANTEE_STATUS_LABELS,
) as readonly InstallmentGuaranteeStatus[];

export const GUARANTOR_IS_BUYER = "ضامن نمی‌تواند خود خریدار باشد.";

export type CustomerId = number | null | undefined;

/** What the user has entered for one guarantee so far. */
export interface GuaranteeEntry {
  sayadId?: string;
  promissoryNoteNumber?: string;
  guarantorCustomerId?: number | null;
  note?: string;
  amount?: number;
}
export type GuaranteeEntries = Partial<Record<InstallmentGuaranteeType, GuaranteeEntry>>;

/** One guarantee as it is sent to the service. */
export interface GuaranteeInput {
  type: InstallmentGuaranteeType;
  sayadId?: string;
  promissoryNoteNumber?: string;
  guarantorCustomerId?: number;
  amount?: number;
  note?: string;
}

const SAYAD_ID_LENGTH = 16;

/** Reduces a Sayad id to Latin digits. Users may type it with spaces, dashes or Persian digits. */
export function normalizeSayadId(text: string | null | undefined): string {
  // Digits must be converted first, because the replacement would otherwise delete Persian digits
  // along with the spaces and dashes.
  return toLatinDigits(text ?? "").replace(/[^0-9]/g, "");
}

/**
 * An unknown buyer refuses nobody. Without the null check, a missing candidate and a missing buyer
 * could count as the same person.
 */
export function guarantorRefusal(candidateId: CustomerId, buyerId: CustomerId): string | null {
  return buyerId != null && candidateId === buyerId ? GUARANTOR_IS_BUYER : null;
}

export function guaranteeDraftProblem(
  type: InstallmentGuaranteeType,
  entry: GuaranteeEntry | undefined = {},
  buyerId?: CustomerId,
): string | null {
  const label = guaranteeTypeLabel(type);
  switch (type) {
    case "GUARANTOR":
      if (entry.guarantorCustomerId == null) return `${label} را از میان مشتریان انتخاب کنید.`;
      return guarantorRefusal(entry.guarantorCustomerId, buyerId);
    case "CHEQUE": {
      const { length } = normalizeSayadId(entry.sayadId);
      // Text without a single digit, such as "abc", is reported as missing and not as having the
      // wrong length.
      if (length === 0) return `شناسهٔ صیاد ${label} را وارد کنید.`;
      return length === SAYAD_ID_LENGTH ? null : "شناسهٔ صیاد ۱۶ رقم است.";
    }
    case "PROMISSORY_NOTE":
      return entry.promissoryNoteNumber?.trim() ? null : `شمارهٔ ${label} را وارد کنید.`;
    default:
      return entry.note?.trim() ? null : "توضیح ضمانت را بنویسید.";
  }
}

/** Returns only the complete and valid guarantees. The caller decides whether the others prevent saving. */
export function guaranteeInputs(
  types: readonly InstallmentGuaranteeType[],
  entries: GuaranteeEntries,
  buyerId?: CustomerId,
): GuaranteeInput[] {
  // A type without an entry fails its check whatever the type, so the `{}` fallback here only
  // satisfies the type checker.
  return types
    .filter((type) => !guaranteeDraftProblem(type, entries[type], buyerId))
    .map((type) => guaranteeInput(type, entries[type] ?? {}));
}

/**
 * Expects an entry that `guaranteeDraftProblem` has accepted. Optional fields are set only when
 * they have a usable value.
 */
function guaranteeInput(type: InstallmentGuaranteeType, entry: GuaranteeEntry): GuaranteeInput {
  const input: GuaranteeInput = { type };
  if (type === "CHEQUE") input.sayadId = normalizeSayadId(entry.sayadId);
  if (type === "PROMISSORY_NOTE") input.promissoryNoteNumber = entry.promissoryNoteNumber?.trim();
  if (type === "GUARANTOR") input.guarantorCustomerId = entry.guarantorCustomerId ?? undefined;
  // Rounding comes before the test, so 0.4 becomes 0 and is left out, like a negative amount. A
  // guarantor carries no amount, even if one was entered.
  const amount = Math.round(entry.amount ?? 0);
  if (amount > 0 && type !== "GUARANTOR") input.amount = amount;
  const note = entry.note?.trim();
  if (note) input.note = note;
  return input;
}
