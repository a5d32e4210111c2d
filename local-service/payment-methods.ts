/*
 * Serves a shop's payment methods, their availability per channel, and the configuration behind
 * bank transfers and gateways. Each handler gets its records by the place in `c.var` and changes
 * the objects it was given. Nothing is written back, so an edit lasts because `records` hands out
 * the same object again. Saving a configuration also updates the method's own `panelDetails`,
 * which the list of methods shows.
 */
import { getPaymentGatewaySecretFieldKeys, type PaymentGatewayKey } from "@/domain/payments/gateways";
import { normalizePaymentMethodAvailabilitySettings } from "@/domain/payments/payment-methods";
import { type Ctx, can, type Feature } from "./context";
import { bodyOf, notFound, ok } from "./reply";
import { records } from "./shop";

const METHODS = [
  { id: 1, name: "نقد", type: "CASH", active: true, moneyAccount: { id: 1, name: "صندوق پیروزی" } },
  {
    id: 2,
    name: "کارتخوان",
    type: "POS_TERMINAL",
    active: true,
    moneyAccount: { id: 2, name: "حساب کارتخوان" },
  },
  {
    id: 3,
    name: "کارت‌به‌کارت",
    type: "BANK_TRANSFER",
    active: true,
    moneyAccount: { id: 3, name: "حساب جاری" },
  },
  { id: 4, name: "درگاه پرداخت", type: "GATEWAY", active: false, moneyAccount: null },
  { id: 5, name: "اعتبار مشتری", type: "CUSTOMER_CREDIT", active: true, moneyAccount: null },
];

/**
 * Takes the flags in the order cash, bank transfer, POS terminal, gateway, which isn't the order
 * of `METHODS`. `allOf(true, false, true, false)` therefore turns on cash and the POS terminal.
 */
const allOf = <T>(CASH: T, BANK_TRANSFER: T, POS_TERMINAL: T, GATEWAY: T) => ({
  CASH,
  BANK_TRANSFER,
  POS_TERMINAL,
  GATEWAY,
});

type PanelDetails = { provider?: string; type?: string; cardNumberMasked?: string };

const CARD = {
  cardNumber: "6037991712345678",
  cardHolderName: "نرگس کاظمی",
  bankName: "بانک ملی",
  instructions: "پس از واریز، تصویر رسید را بفرستید.",
  receiptPolicy: { storefront: "optional", bot: "required" },
};

/**
 * An empty or non-string number gives undefined, which JSON leaves out of the reply.
 */
const maskCard = (number: unknown) =>
  typeof number === "string" && number ? `${number.slice(0, 4)} •••• •••• ${number.slice(-4)}` : undefined;

function panelDetailsOf(type: string): PanelDetails | undefined {
  if (type === "GATEWAY") return { provider: "zibal" };
  return type === "BANK_TRANSFER" ? { type, cardNumberMasked: maskCard(CARD.cardNumber) } : undefined;
}

/** A shop's payment methods, and the types of payment method that each sales channel offers. */
export const paymentMethodsOf = records("payment-methods", () => ({
  methods: METHODS.map((method) => ({
    ...method,
    needsConfiguration: method.type === "GATEWAY",
    panelDetails: panelDetailsOf(method.type),
  })),
  availability: normalizePaymentMethodAvailabilitySettings({
    panel: allOf(true, true, false, false),
    pos: allOf(true, false, true, false),
    storefront: allOf(true, true, false, false),
    bot: allOf(false, true, false, true),
    mobile: allOf(true, true, true, false),
  }),
}));

type GatewayValues = Record<string, unknown> & { provider: PaymentGatewayKey };

/**
 * Keyed by payment method id and empty at first, so a gateway that was never configured reads as
 * undefined.
 */
const gatewayConfigsOf = records("gateway-configs", (): Record<number, GatewayValues | undefined> => ({}));

/** For payments by bank transfer: the card details, the instructions, and the rules on sending a receipt. */
export const transferConfigOf = records("transfer-config", (): { config: Record<string, unknown> } => ({
  config: CARD,
}));

/** Leaves out a gateway's secrets. The app is only told which of them are set. */
function shownConfig(config: GatewayValues | undefined) {
  if (!config) return {};
  const secrets = getPaymentGatewaySecretFieldKeys(config.provider);
  const shown = Object.entries(config).filter(([key]) => !secrets.includes(key));
  // Tells only whether a secret is there: a filled one becomes `true`, a missing or empty one
  // `false`.
  const secretState = Object.fromEntries(secrets.map((key) => [key, Boolean(config[key])]));
  return { ...Object.fromEntries(shown), secretState };
}

export const paymentMethods: Feature = (app) => {
  app.get("/v0/payment-methods", (c) => ok(c, paymentMethodsOf(c.var).methods));
  app.get("/v0/settings/payment-methods", (c) => ok(c, paymentMethodsOf(c.var).availability));

  app.put("/v0/settings/payment-methods", can("payments.methods"), async (c) => {
    const kept = paymentMethodsOf(c.var);
    // Merges at the top level only: a channel in the body replaces all of that channel's flags,
    // and a channel left out keeps its own.
    return ok(c, Object.assign(kept.availability, await bodyOf(c)), "روش‌های پرداخت ذخیره شد");
  });

  // An id that isn't a number becomes NaN, which equals nothing, so the callers answer it with
  // `notFound`.
  const findMethod = (c: Ctx) =>
    paymentMethodsOf(c.var).methods.find((one) => one.id === Number(c.req.param("id")));

  app.get("/v0/payment-methods/:id/config", can("payments.methods"), (c) => {
    const method = findMethod(c);
    if (!method) return notFound(c, "روش پرداخت");
    return ok(c, {
      id: method.id,
      type: method.type,
      config:
        method.type === "BANK_TRANSFER"
          ? transferConfigOf(c.var).config
          : shownConfig(gatewayConfigsOf(c.var)[method.id]),
    });
  });

  app.patch("/v0/payment-methods/:id", can("payments.methods"), async (c) => {
    const method = findMethod(c);
    if (!method) return notFound(c, "روش پرداخت");
    const { active, config } = await bodyOf(c);
    // A body without `active` turns the method off, so the app has to send the current state even
    // when it only changes the configuration.
    method.active = active === true;
    if (config && method.type === "BANK_TRANSFER") {
      const transfer = config as Record<string, unknown>;
      // Replaces the whole configuration, so a field that wasn't sent is gone. The constant `CARD`
      // itself stays as it was.
      transferConfigOf(c.var).config = transfer;
      method.panelDetails = { type: method.type, cardNumberMasked: maskCard(transfer.cardNumber) };
    } else if (config) {
      const configs = gatewayConfigsOf(c.var);
      const sent = config as GatewayValues;
      const isSameGateway = configs[method.id]?.provider === sent.provider;
      // The app never gets the secrets back, so it can't resend them. With the same provider,
      // fields that weren't sent keep their stored values; with another provider, the old
      // gateway's fields are dropped, as spreading `false` adds nothing.
      configs[method.id] = { ...(isSameGateway && configs[method.id]), ...sent };
      method.panelDetails = { provider: sent.provider };
      method.needsConfiguration = false;
    }
    return ok(c, method, "روش پرداخت ذخیره شد");
  });
};
