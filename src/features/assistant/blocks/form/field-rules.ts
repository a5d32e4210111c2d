import type { FormBlockField } from "@/domain/assistant/block-props";
import { CARD_NUMBER_LENGTH, IBAN_DIGITS } from "@/domain/payments/bank-card";
import { searchCities, searchProvinces } from "@/domain/places/location-search";

/** What the user has entered so far, by field name. Null means cleared: it overrides the value from the server. */
export type FieldDraft = Readonly<Record<string, unknown>>;

const isEmpty = (value: unknown) =>
  value === undefined || value === null || value === "" || (Array.isArray(value) && value.length === 0);

export function readFieldValue(field: FormBlockField, draft: FieldDraft): unknown {
  if (Object.hasOwn(draft, field.name)) return draft[field.name];
  if (field.value !== undefined && field.value !== null) return field.value;
  const [only, ...others] = field.options ?? [];
  if (field.type === "select" && only && others.length === 0) return only.value;
  return field.type === "multi_select" ? [] : null;
}

/** Adds the options of province and city fields, which the server does not send because the app has its own list. */
export function withLocationOptions(
  field: FormBlockField,
  fields: readonly FormBlockField[],
  draft: FieldDraft,
): FormBlockField {
  if (field.type === "province")
    return withOptions(
      field,
      searchProvinces().map(({ name }) => name),
    );
  if (field.type !== "city") return field;
  const source = fields.find(({ name }) => name === field.provinceField);
  const province = source && readFieldValue(source, draft);
  return withOptions(field, province ? searchCities({ province: String(province) }) : []);
}

const withOptions = (field: FormBlockField, names: readonly string[]) => ({
  ...field,
  options: names.map((name) => ({ value: name, label: name })),
});

/** Returns an error message for each invalid value and each required one that is missing, by field name. */
export function validateFields(fields: readonly FormBlockField[], draft: FieldDraft): Record<string, string> {
  const messages = fields.flatMap((field) => {
    const message = faultOf(field, readFieldValue(field, draft));
    return message ? [[field.name, message] as const] : [];
  });
  return Object.fromEntries(messages);
}

function faultOf({ type, label, required }: FormBlockField, value: unknown): string | null {
  if (isEmpty(value)) return required ? `${label} را وارد کن` : null;
  const { length } = String(value);
  if (type === "card_number" && length !== CARD_NUMBER_LENGTH) return "شماره کارت باید ۱۶ رقم باشد";
  if (type === "iban" && length !== IBAN_DIGITS + 2) return "شماره شبا باید ۲۴ رقم بعد از IR باشد";
  return null;
}

export function fieldAnswers(fields: readonly FormBlockField[], draft: FieldDraft): Record<string, unknown> {
  const answers = fields.flatMap((field) => {
    const value = readFieldValue(field, draft);
    return isEmpty(value) ? [] : [[field.name, answerOf(field.type, value)] as const];
  });
  return Object.fromEntries(answers);
}

function answerOf(type: string, value: unknown): unknown {
  if (type === "multi_select") return value;
  return type === "number" || type === "money" ? Number(value) : String(value).trim();
}
