import { asRecord } from "@/core/errors";
import {
  isPaymentGatewayKey,
  type PaymentGatewayField,
  type PaymentGatewayKey,
  paymentGatewayDefinitions,
  paymentGatewayFormDefinitions,
  paymentGatewayKeys,
} from "@/domain/payments/gateways";
import { toLatinDigits } from "@/domain/text/digits";
import { faNumber } from "@/domain/text/fa-number";
import type { PaymentMethod } from "@/records/payment-methods/api";

/** A gateway's configuration while it is edited. Stored secrets are not displayed; `savedSecrets` tells which exist. */
export type GatewayDraft = {
  provider: PaymentGatewayKey;
  values: Record<string, string>;
  savedSecrets: Record<string, boolean>;
};

export function gatewayProviderForMethod({
  panelDetails,
  name,
}: Pick<PaymentMethod, "panelDetails" | "name">): PaymentGatewayKey | undefined {
  const provider = asRecord(panelDetails)?.provider;
  if (isPaymentGatewayKey(provider)) return provider;
  return paymentGatewayKeys.find((key) => paymentGatewayDefinitions[key].displayName === name);
}

export const gatewayFields = (key: PaymentGatewayKey) => paymentGatewayFormDefinitions[key].fields;

export function createGatewayDraft(
  provider: PaymentGatewayKey,
  config: unknown,
  typed?: GatewayDraft["values"],
): GatewayDraft {
  const stored = asRecord(config)?.provider === provider ? (asRecord(config) ?? {}) : {};
  const secrets = asRecord(stored.secretState) ?? {};
  const fields = gatewayFields(provider);
  return {
    provider,
    values: {
      ...Object.fromEntries(fields.map((field) => [field.key, startText(field, stored[field.key])])),
      ...typed,
    },
    savedSecrets: Object.fromEntries(
      fields.map(({ key, secret }) => [key, Boolean(secret) && secrets[key] === true]),
    ),
  };
}

function startText(
  { key, secret, inputType, min = 0, options }: PaymentGatewayField,
  stored: unknown,
): string {
  if (secret) return "";
  if (key === "sandbox") return String(stored === true);
  if (typeof stored === "string" || typeof stored === "number") return String(stored);
  return inputType === "number" ? String(min) : (options?.[0]?.value ?? "");
}

/** Returns the payload and the errors of invalid fields. A stored secret stays unchanged if its field is left empty. */
export function gatewayConfigPayload({ provider, values, savedSecrets }: GatewayDraft) {
  const payload: Record<string, string | number | boolean> = { provider };
  const errors: Record<string, string> = {};
  for (const field of gatewayFields(provider)) {
    const { key, label, required, secret } = field;
    const typed = values[key]?.trim() ?? "";
    const text = secret ? typed : toLatinDigits(typed);
    if (!text) {
      if (required && !savedSecrets[key]) errors[key] = `${label} را وارد کنید`;
      continue;
    }
    const value = readField(field, text);
    if (value !== undefined) payload[key] = value;
    const problem = fieldProblem(provider, field, text, value);
    if (problem) errors[key] = problem;
  }
  return { payload, errors };
}

function readField(field: PaymentGatewayField, text: string): string | number | boolean | undefined {
  const { key, inputType, min = 0, max = Number.POSITIVE_INFINITY, options } = field;
  if (inputType === "number") {
    const number = /^\d+$/.test(text) ? Number(text) : Number.NaN;
    return number >= min && number <= max ? number : undefined;
  }
  if (inputType !== "select") return text;
  if (!options?.some(({ value }) => value === text)) return undefined;
  return key === "sandbox" ? text === "true" : text;
}

const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

function fieldProblem(
  provider: PaymentGatewayKey,
  { key, inputType, maxLength }: PaymentGatewayField,
  text: string,
  value: unknown,
): string | undefined {
  if (value === undefined) {
    return inputType === "number" ? "عدد واردشده در محدوده مجاز نیست" : "یکی از گزینه‌ها را انتخاب کنید";
  }
  if (provider === "zarinpal" && key === "merchantId" && !UUID.test(text))
    return "شناسه پذیرنده باید یک شناسه معتبر ۳۶ نویسه‌ای باشد";
  if (maxLength && text.length > maxLength) return `حداکثر ${faNumber(maxLength)} نویسه وارد کنید`;
  return undefined;
}
