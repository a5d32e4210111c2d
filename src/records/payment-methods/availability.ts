import {
  type PaymentMethodAvailabilitySettings,
  type PaymentMethodScope,
  type PaymentMethodType,
  paymentMethodScopes,
  paymentMethodTypes,
  perType,
} from "@/domain/payments/payment-methods";

export const defaultPaymentMethodLabels: Readonly<Record<PaymentMethodType, string>> = {
  CASH: "نقد",
  BANK_TRANSFER: "حواله / کارت‌به‌کارت",
  POS_TERMINAL: "کارتخوان",
  GATEWAY: "درگاه پرداخت",
};

export const paymentChannelLabels: Readonly<Record<PaymentMethodScope, string>> = {
  mobile: "اپلیکیشن موبایل",
  panel: "پنل وب",
  pos: "صندوق فروش",
  storefront: "فروشگاه اینترنتی",
  bot: "بات فروش",
};

/** The order in which the app lists the channels: its own first. */
export const mobilePaymentChannelOrder = [
  "mobile",
  "panel",
  "pos",
  "storefront",
  "bot",
] as const satisfies PaymentMethodScope[];

export const resolvePaymentMethodLabel = (type: PaymentMethodType, label?: string | null) =>
  label?.trim() || defaultPaymentMethodLabels[type];

/**
 * Whether the channel cannot accept this type of payment: bots accept no cash, and neither bots nor the web shop have
 * a card reader.
 */
export const isPaymentChannelBlocked = (channel: PaymentMethodScope, type: PaymentMethodType) =>
  (type === "POS_TERMINAL" && (channel === "storefront" || channel === "bot")) ||
  (type === "CASH" && channel === "bot");

/** Unsaved changes: `draft` is the edited settings, `baseline` the settings before editing. */
export type PaymentAvailabilityEdits = {
  baseline: PaymentMethodAvailabilitySettings;
  draft: PaymentMethodAvailabilitySettings;
};

/**
 * Applies only the user's own changes to the settings, so that changes made elsewhere in the meantime are kept. Also
 * turns off every payment type that is blocked on a channel.
 */
export function mergePaymentAvailability(
  settings: PaymentMethodAvailabilitySettings,
  edits?: PaymentAvailabilityEdits | null,
): PaymentMethodAvailabilitySettings {
  const { baseline, draft } = edits ?? {};
  const merged = { ...settings, labels: { ...settings.labels }, icons: { ...settings.icons } };
  for (const channel of paymentMethodScopes) {
    merged[channel] = {
      ...settings[channel],
      ...perType((type) => {
        const chosen = draft?.[channel]?.[type];
        const isChanged = baseline?.[channel]?.[type] !== chosen;
        return (
          !isPaymentChannelBlocked(channel, type) && Boolean(isChanged ? chosen : settings[channel]?.[type])
        );
      }),
    };
  }
  if (!baseline || !draft) return merged;
  for (const type of paymentMethodTypes) {
    if (baseline.labels[type] !== draft.labels[type]) merged.labels[type] = draft.labels[type].trim();
    if (baseline.icons[type] !== draft.icons[type]) merged.icons[type] = draft.icons[type];
  }
  return merged;
}

export function hasPaymentAvailabilityEdits(edits?: PaymentAvailabilityEdits | null): boolean {
  if (!edits) return false;
  const { baseline, draft } = edits;
  return paymentMethodTypes.some(
    (type) =>
      baseline.labels[type]?.trim() !== draft.labels[type]?.trim() ||
      baseline.icons[type] !== draft.icons[type] ||
      paymentMethodScopes.some((channel) => baseline[channel]?.[type] !== draft[channel]?.[type]),
  );
}
