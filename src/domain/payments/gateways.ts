/**
 * Holds the fixed catalogue of payment gateways: what each is called, what it can do and which
 * settings its form asks for. This list of keys is the root of it: it yields the key type, the
 * sort order and the order of the forms. Because the tables are records over that type, a new key
 * does not compile until it has both a definition and a list of fields. The functions at the end
 * only look things up in these tables, so they expect a valid key, which `isPaymentGatewayKey` can
 * establish for outside data.
 */
export const paymentGatewayKeys = [
  "internal_dev",
  "zibal",
  "snapp_pay",
  "tara_pay",
  "sadad",
  "sep",
  "vandar",
  "zarinpal",
  "digipay",
] as const;
export type PaymentGatewayKey = (typeof paymentGatewayKeys)[number];

/**
 * The names from which `gateway` builds the full set of flags; a name added here is false for each
 * gateway that does not list it.
 */
const CAPABILITIES = [
  "initiate",
  "eligibility",
  "settle",
  "deliver",
  "cancel",
  "updateCart",
  "refund",
  "inStore",
] as const;
type Capability = (typeof CAPABILITIES)[number];
export type PaymentGatewayCapabilities = Readonly<Record<Capability, boolean>>;

export type PaymentGatewayDefinition = {
  key: PaymentGatewayKey;
  displayName: string;
  description: string;
  sortOrder: number;
  /** "IPG" is an online payment page, "BNPL" is buy now, pay later: credit and installments. */
  kind: "IPG" | "BNPL";
  capabilities: PaymentGatewayCapabilities;
};

/**
 * `capabilities` lists only what the gateway can do. The default description is built from the
 * display name, so it follows a change of that name.
 */
function gateway(
  key: PaymentGatewayKey,
  displayName: string,
  kind: PaymentGatewayDefinition["kind"],
  capabilities: Capability[],
  description = `درگاه پرداخت ${displayName}`,
): PaymentGatewayDefinition {
  // `sortOrder` comes from the position in `paymentGatewayKeys`: the first key gets 10, "zibal" 20
  // and "digipay", the ninth, 90. Inserting a key in the middle therefore shifts the numbers of
  // those after it. The cast is needed because `Object.fromEntries` forgets the key names; mapping
  // over all of `CAPABILITIES` makes it true.
  return {
    key,
    displayName,
    description,
    sortOrder: (paymentGatewayKeys.indexOf(key) + 1) * 10,
    kind,
    capabilities: Object.fromEntries(
      CAPABILITIES.map((name) => [name, capabilities.includes(name)]),
    ) as PaymentGatewayCapabilities,
  };
}

/**
 * Each key is written twice, and the compiler does not check that the two agree. The argument
 * decides `key` and `sortOrder`, while lookups use the property name. An empty list, as for
 * "sadad" and "sep", makes every capability false.
 */
export const paymentGatewayDefinitions: Readonly<Record<PaymentGatewayKey, PaymentGatewayDefinition>> = {
  internal_dev: gateway(
    "internal_dev",
    "درگاه داخلی توسعه",
    "IPG",
    ["initiate"],
    "شبیه‌ساز داخلی پرداخت برای محیط توسعه",
  ),
  zibal: gateway("zibal", "زیبال", "IPG", ["initiate"]),
  snapp_pay: gateway("snapp_pay", "اسنپ پی", "BNPL", ["inStore"]),
  tara_pay: gateway("tara_pay", "تارا پی", "BNPL", ["inStore"]),
  sadad: gateway("sadad", "سداد", "IPG", []),
  sep: gateway("sep", "سپ", "IPG", []),
  vandar: gateway("vandar", "وندار", "IPG", ["initiate"]),
  zarinpal: gateway("zarinpal", "زرین پال", "IPG", ["initiate"]),
  digipay: gateway(
    "digipay",
    "دیجی‌پی — خرید اعتباری/اقساطی",
    "BNPL",
    ["initiate", "deliver", "cancel", "refund", "inStore"],
    "خرید اعتباری و اقساطی (BNPL) دیجی‌پی؛ قرارداد و اعتبارنامه از خود دیجی‌پی",
  ),
};

/**
 * Which limits apply depends on `inputType`: the fields below use `maxLength` with text and
 * password, `min` and `max` with number, and `options` with select. The type itself does not
 * enforce this.
 */
export type PaymentGatewayField = {
  /** The name under which the value is stored and sent. */
  key: string;
  label: string;
  inputType: "text" | "password" | "number" | "select";
  required: boolean;
  /** The stored value is never shown again. */
  secret?: true;
  maxLength?: number;
  min?: number;
  max?: number;
  /** The first is the default. */
  options?: readonly { value: string; label: string }[];
};

export type PaymentGatewayForm = { provider: PaymentGatewayKey; fields: readonly PaymentGatewayField[] };

const text = (key: string, label: string, maxLength = 200): PaymentGatewayField => ({
  key,
  label,
  inputType: "text",
  required: true,
  maxLength,
});
/**
 * Builds on `text`, so a secret is also required and limited to 200 characters. The spread has to
 * come first, or its "text" would replace "password".
 */
const secret = (key: string, label: string): PaymentGatewayField => ({
  ...text(key, label),
  inputType: "password",
  secret: true,
});
/**
 * Takes pairs of stored value and label. It is not required, as leaving it alone means the first
 * option; reordering the pairs thus changes the default.
 */
const select = (key: string, label: string, ...options: [string, string][]): PaymentGatewayField => ({
  key,
  label,
  inputType: "select",
  required: false,
  options: options.map(([value, name]) => ({ value, label: name })),
});

/**
 * The same four values as the "profile" options in `FIELDS`. Nothing links the two lists, so
 * change them together.
 */
export const internalDevGatewayProfiles = ["generic", "zibal", "zarinpal", "digipay"] as const;

/**
 * The values of select options are text: "false" for `sandbox` is a non-empty string and so
 * truthy, and must be compared as text. The keys name stored values, so renaming one loses the
 * connection to settings already saved.
 */
const FIELDS: Readonly<Record<PaymentGatewayKey, readonly PaymentGatewayField[]>> = {
  internal_dev: [
    select(
      "profile",
      "پروفایل شبیه‌سازی",
      ["generic", "عمومی"],
      ["zibal", "زیبال"],
      ["zarinpal", "زرین پال"],
      ["digipay", "دیجی‌پی"],
    ),
    {
      key: "callbackDelayMs",
      label: "تاخیر کالبک (میلی‌ثانیه)",
      inputType: "number",
      required: false,
      min: 0,
      max: 60_000,
    },
  ],
  zibal: [text("merchantId", "Merchant")],
  snapp_pay: [
    text("clientId", "Client ID"),
    secret("clientSecret", "Client Secret"),
    text("username", "Username"),
    secret("password", "Password"),
  ],
  tara_pay: [
    text("username", "Username"),
    secret("password", "Password"),
    text("serviceId", "Service ID"),
    text("groupId", "Group ID"),
    text("groupTitle", "Group Title"),
  ],
  sadad: [
    text("merchantId", "شماره پذیرنده"),
    text("terminalId", "شماره ترمینال"),
    secret("terminalKey", "کلید ترمینال"),
  ],
  sep: [text("merchantId", "کد پذیرنده")],
  vandar: [secret("apiKey", "کلید API")],
  zarinpal: [
    text("merchantId", "Merchant ID", 36),
    select("sandbox", "محیط آزمایشی", ["false", "واقعی"], ["true", "آزمایشی"]),
  ],
  digipay: [
    text("username", "نام کاربری"),
    secret("password", "رمز عبور"),
    text("clientId", "Client ID"),
    secret("clientSecret", "Client Secret"),
    select(
      "ticketType",
      "نوع خرید",
      ["11", "همهٔ روش‌های دیجی‌پی (UPG، پیشنهادی)"],
      ["5", "فقط خرید اعتباری"],
      ["13", "فقط خرید اقساطی (BNPL)"],
    ),
    select(
      "productType",
      "نوع کالا",
      ["1", "کالای بادوام"],
      ["2", "کالای مصرفی"],
      ["3", "خدمات"],
      ["4", "مصرفی بادوام"],
    ),
    select("sandbox", "محیط آزمایشی", ["false", "واقعی"], ["true", "آزمایشی (UAT)"]),
  ],
};

/**
 * Adds the provider to each list of fields. The arrays are those of `FIELDS` itself, not copies.
 */
export const paymentGatewayFormDefinitions = Object.fromEntries(
  paymentGatewayKeys.map((provider) => [provider, { provider, fields: FIELDS[provider] }]),
) as Readonly<Record<PaymentGatewayKey, PaymentGatewayForm>>;

/**
 * Compares exactly, so "Zibal" is refused. Testing with `in` on a table would also accept
 * inherited names such as "toString".
 */
export const isPaymentGatewayKey = (value: unknown): value is PaymentGatewayKey =>
  paymentGatewayKeys.some((key) => key === value);

/**
 * An unchecked string cast to the key type would make this throw, because the lookup gives
 * undefined.
 */
export const getPaymentGatewayDisplayName = (key: PaymentGatewayKey) =>
  paymentGatewayDefinitions[key].displayName;
export const getPaymentGatewayKind = (key: PaymentGatewayKey) => paymentGatewayDefinitions[key].kind;
export const getPaymentGatewayCapabilities = (key: PaymentGatewayKey) =>
  paymentGatewayDefinitions[key].capabilities;
/**
 * Gives ["password", "clientSecret"] for "digipay" and an empty array for "zibal", which has no
 * secret field.
 */
export const getPaymentGatewaySecretFieldKeys = (key: PaymentGatewayKey) =>
  FIELDS[key].filter((field) => field.secret).map((field) => field.key);
