import { convertArabicNumberToEnglish } from "@/domain/text/digits";
import { faNumber } from "@/domain/text/fa-number";
import type { ImageSelection } from "@/media/pictures/pick-image";
import type { BusinessProfile, BusinessProfilePatch } from "@/records/business";
import { mergeEdits } from "@/records/merge-edits";

export const IDENTITY_FIELD_LIMITS = {
  name: 120,
  storeTitle: 120,
  storeCategory: 100,
  phone: 20,
  description: 2000,
} as const;
export type IdentityField = keyof typeof IDENTITY_FIELD_LIMITS;
const FIELDS = Object.keys(IDENTITY_FIELD_LIMITS) as IdentityField[];

/** The fields that the store guide requires. The name is not among them, since every shop has one. */
export const IDENTITY_GUIDE_FIELDS = ["storeTitle", "storeCategory", "phone", "description"] as const;

type Values = Record<IdentityField, string>;

export type IdentityFormState = {
  /** The profile that the texts were last taken from. */
  seededFrom: BusinessProfile | null;
  values: Values;
  /** The fields that the user has edited. A newer profile does not overwrite them. */
  touched: ReadonlySet<IdentityField>;
  /** If `touched` is true and `selection` is null, saving the form removes the logo. */
  logo: { touched: boolean; selection: ImageSelection | null };
  /** True after an attempt to save invalid fields. Errors are then shown even on fields that were not edited. */
  attempted: boolean;
};

const UNTOUCHED_LOGO = { touched: false, selection: null };

const textsOf = (profile: BusinessProfile | null) =>
  Object.fromEntries(FIELDS.map((field) => [field, profile?.[field] ?? ""])) as Values;

/** Returns a form without edits: filled from the profile, or empty if there is none. */
export const freshIdentityForm = (profile: BusinessProfile | null = null): IdentityFormState => ({
  seededFrom: profile,
  values: textsOf(profile),
  touched: new Set(),
  logo: UNTOUCHED_LOGO,
  attempted: false,
});

/** Fills the form from a newer profile, but keeps the user's edits. Another shop's profile resets the whole form. */
export function seedIdentityForm(form: IdentityFormState, profile: BusinessProfile): IdentityFormState {
  if (form.seededFrom?.id !== profile.id) return freshIdentityForm(profile);
  const typed = FIELDS.filter((field) => form.touched.has(field)).map((field) => [field, form.values[field]]);
  return { ...form, seededFrom: profile, values: { ...textsOf(profile), ...Object.fromEntries(typed) } };
}

export function editIdentityField(
  form: IdentityFormState,
  field: IdentityField,
  text: string,
): IdentityFormState {
  const value = field === "phone" ? normalizePhone(text) : text;
  return {
    ...form,
    values: { ...form.values, [field]: value },
    touched: new Set(form.touched).add(field),
  };
}

function normalizePhone(text: string): string {
  const latin = convertArabicNumberToEnglish(text).trim();
  const digits = latin.replace(/[^0-9]/g, "");
  return (latin.startsWith("+") ? `+${digits}` : digits).slice(0, IDENTITY_FIELD_LIMITS.phone);
}

export function identityErrors(values: Values): Partial<Values> {
  const errors: Partial<Values> = {};
  for (const field of FIELDS) {
    const limit = IDENTITY_FIELD_LIMITS[field];
    if (values[field].trim().length > limit) errors[field] = `حداکثر ${faNumber(limit)} کاراکتر مجاز است`;
  }
  if (!values.name.trim()) errors.name = "نام فروشگاه نمی‌تواند خالی باشد";
  return errors;
}

export const missingIdentityFields = (values: Values) =>
  IDENTITY_GUIDE_FIELDS.filter((field) => !values[field].trim());

/** Returns the fields that differ from the profile. A cleared field becomes null, which removes it on the server. */
export function identityPatch(values: Values, profile: BusinessProfile): BusinessProfilePatch {
  const changed = Object.entries(mergeEdits(values, textsOf(profile)));
  return Object.fromEntries(changed.map(([field, text]) => [field, text.trim() || null]));
}

export const hasIdentityChange = ({ values, logo }: IdentityFormState, profile: BusinessProfile) =>
  (logo.touched && Boolean(logo.selection || profile.logoUrl)) ||
  Object.keys(identityPatch(values, profile)).length > 0;
