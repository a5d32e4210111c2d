/*
 * Derives what the payment cards and their page show from the availability settings and the list
 * of methods. The functions are pure and keep no state. `statusOfType` builds on `channelsOfType`,
 * so the number in the status text matches the channels listed on the card.
 */
import {
  defaultPaymentMethodIcons,
  type PaymentMethodAvailabilitySettings,
  type PaymentMethodIconKey,
  type PaymentMethodType,
  paymentMethodIconKeys,
  paymentMethodTypes,
} from "@/domain/payments/payment-methods";
import { faNumber } from "@/domain/text/fa-number";
import type { PaymentMethod } from "@/records/payment-methods/api";
import { mobilePaymentChannelOrder, paymentChannelLabels } from "@/records/payment-methods/availability";

export const methodsOfType = (methods: readonly PaymentMethod[], type: PaymentMethodType) =>
  methods.filter((method) => method.type === type);

export const channelsOfType = (settings: PaymentMethodAvailabilitySettings, type: PaymentMethodType) =>
  mobilePaymentChannelOrder.filter((channel) => settings[channel][type]);

export function iconOfType(
  settings: PaymentMethodAvailabilitySettings,
  type: PaymentMethodType,
): PaymentMethodIconKey {
  // A stored value that is not a known key falls back to the type's default, so the icon lookup in
  // the card finds an entry.
  const stored = settings.icons[type];
  return paymentMethodIconKeys.find((key) => key === stored) ?? defaultPaymentMethodIcons[type];
}

type Status = { text: string; isGood: boolean };

/** Returns a status text, and whether customers can pay this way. All `methods` must be of this `type`. */
export function statusOfType(
  settings: PaymentMethodAvailabilitySettings,
  type: PaymentMethodType,
  methods: readonly PaymentMethod[],
): Status {
  // The first check that matches decides the text, so the order matters. `every` is true for an
  // empty list, so the empty case must come first or it would read as missing configuration.
  const channels = channelsOfType(settings, type);
  const warn = (text: string) => ({ text, isGood: false });
  if (methods.length === 0) return warn("روشی ثبت نشده");
  if (methods.every((method) => method.needsConfiguration)) return warn("نیاز به تنظیمات");
  if (channels.length === 0) return warn("بدون کانال فعال");
  // One method has to be both active and configured. An active method without configuration beside
  // a configured but inactive one passes the checks above and is caught here.
  if (!methods.some((method) => method.active && !method.needsConfiguration)) return warn("غیرفعال");
  return { text: `${faNumber(channels.length)} کانال فعال`, isGood: true };
}

/**
 * Looks at the settings alone: a channel counts as covered once any type is switched on for it,
 * whether or not a method of that type exists.
 */
export const channelsWithoutMethods = (settings: PaymentMethodAvailabilitySettings) =>
  mobilePaymentChannelOrder
    .filter((channel) => !paymentMethodTypes.some((type) => settings[channel][type]))
    .map((channel) => paymentChannelLabels[channel]);
