/** The types of payment that a business can accept, in the order in which screens list them. */
export const paymentMethodTypes = ["CASH", "BANK_TRANSFER", "POS_TERMINAL", "GATEWAY"] as const;
export type PaymentMethodType = (typeof paymentMethodTypes)[number];

/** The sales channels in which a method can be offered. */
export const paymentMethodScopes = ["panel", "pos", "storefront", "bot", "mobile"] as const;
export type PaymentMethodScope = (typeof paymentMethodScopes)[number];

export const paymentMethodIconKeys = [
  "banknote",
  "credit-card",
  "landmark",
  "truck",
  "badge-percent",
  "hand-coins",
  "wallet",
] as const;
export type PaymentMethodIconKey = (typeof paymentMethodIconKeys)[number];

export const defaultPaymentMethodIcons: Readonly<Record<PaymentMethodType, PaymentMethodIconKey>> = {
  CASH: "banknote",
  BANK_TRANSFER: "hand-coins",
  POS_TERMINAL: "credit-card",
  GATEWAY: "landmark",
};

export type PaymentMethodAvailability = Record<PaymentMethodType, boolean>;

export type PaymentMethodAvailabilitySettings = Record<PaymentMethodScope, PaymentMethodAvailability> & {
  /** The business's own names for the methods; an empty text means the default name. */
  labels: Record<PaymentMethodType, string>;
  icons: Record<PaymentMethodType, PaymentMethodIconKey>;
};

const only = (...types: PaymentMethodType[]) => perType((type) => types.includes(type));

/** The methods that each channel offers until the business changes them. */
export const defaultPaymentMethodAvailability: Readonly<
  Record<PaymentMethodScope, Readonly<PaymentMethodAvailability>>
> = {
  panel: only("CASH", "BANK_TRANSFER"),
  pos: only("CASH", "POS_TERMINAL"),
  storefront: only("CASH", "BANK_TRANSFER"),
  bot: only("BANK_TRANSFER", "GATEWAY"),
  mobile: only("CASH", "BANK_TRANSFER"),
};

export function perType<T>(fill: (type: PaymentMethodType) => T): Record<PaymentMethodType, T> {
  return Object.fromEntries(paymentMethodTypes.map((type) => [type, fill(type)])) as Record<
    PaymentMethodType,
    T
  >;
}

export const createEmptyPaymentMethodAvailabilityMap = (): PaymentMethodAvailability => only();

export const isPaymentMethodType = (value: unknown): value is PaymentMethodType =>
  paymentMethodTypes.some((type) => type === value);

export function resolveActivePaymentMethodTypes(
  settings: Partial<Record<PaymentMethodScope, Partial<PaymentMethodAvailability>>>,
  scope: PaymentMethodScope,
): PaymentMethodType[] {
  return paymentMethodTypes.filter((type) => settings[scope]?.[type]);
}

type Stored = Readonly<Record<string, unknown>>;

const recordOf = (value: unknown): Stored =>
  typeof value === "object" && value !== null ? (value as Stored) : {};

/** Returns complete settings from a stored value of any shape, with defaults for missing and invalid entries. */
export function normalizePaymentMethodAvailabilitySettings(
  input: unknown,
): PaymentMethodAvailabilitySettings {
  const stored = recordOf(input);
  const labels = recordOf(stored.labels);
  const icons = recordOf(stored.icons);
  const channel = (scope: PaymentMethodScope, source: unknown = stored[scope]) =>
    perType((type) => {
      const flag = recordOf(source)[type];
      return typeof flag === "boolean" ? flag : defaultPaymentMethodAvailability[scope][type];
    });
  return {
    panel: channel("panel"),
    pos: channel("pos"),
    storefront: channel("storefront"),
    bot: channel("bot"),
    // Older settings have no "mobile" entry. For these, the app offers the same methods as the panel.
    mobile: channel("mobile", stored.mobile ?? stored.panel),
    labels: perType((type) => {
      const label = labels[type];
      return typeof label === "string" ? label.trim() : "";
    }),
    icons: perType(
      (type) => paymentMethodIconKeys.find((icon) => icon === icons[type]) ?? defaultPaymentMethodIcons[type],
    ),
  };
}

/** Orders only distinguish cash from all other methods, which count as "CARD". */
export const mapPaymentMethodTypeToOrderMethod = (type: string): "CASH" | "CARD" =>
  type === "CASH" ? "CASH" : "CARD";

export const isCashPaymentMethodType = (type: string) => mapPaymentMethodTypeToOrderMethod(type) === "CASH";
