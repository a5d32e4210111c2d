/*
 * Answers a request to fill in a form from a recording or photo with a prepared reading, picked by
 * the form's name in the path. The helpers take people, suppliers and goods from the shop's own
 * records, so the ids in a reading also exist elsewhere in the service.
 */
import { addDays, todayIso } from "@/domain/dates/jalali";
import { catalogOf } from "../catalog/records";
import { type Ctx, can, type Feature } from "../context";
import { invalid, ok } from "../reply";
import { customersOf } from "../sample/customers";
import { partnersOf, partyOfCustomer } from "./partners";

/**
 * Wraps a value that needs no choice by the user. The label also serves as the raw text.
 */
const exact = <Value>(value: Value, label: string) => ({ status: "EXACT", value, label, raw: label });

/** The shop's first customer, as if the recording or photo had named them. */
function person(c: Ctx) {
  // Needs at least one customer, because destructuring the first element of an empty list throws.
  const [{ id, firstName, lastName, mobile }] = customersOf(c.var);
  const name = `${firstName} ${lastName}`.trim();
  return exact({ partyId: partyOfCustomer(id), customerId: id, name, mobile: mobile || null }, name);
}

function supplier(c: Ctx) {
  const found = partnersOf(c.var).find(({ roles }) => roles.includes("SUPPLIER"));
  // A shop without suppliers gets a null supplier in the reading instead of an error.
  if (!found) return null;
  const { id: partyId, displayName: name, mobile } = found;
  return exact({ partyId, customerId: null, name, mobile }, name);
}

/**
 * Takes the first variant of the first product. The quantity of 2 is a default: the purchase
 * reading spreads this object first and then overrides it with 20.
 */
function goods(c: Ctx) {
  const [{ name, variants }] = catalogOf(c.var).products;
  return { kind: "GOODS", variantId: variants[0].id, name, unitLabel: "عدد", quantity: 2, discount: null };
}

/** The sample result for each form, whatever the recording or photo contains. The real service reads the contents. */
const READINGS: Record<string, (c: Ctx) => object> = {
  "treasury-voucher": (c) => ({
    direction: "RECEIPT",
    party: person(c),
    lines: [
      { method: "BANK_TRANSFER", amount: 3_000_000, account: exact("bank", "حساب جاری"), cheque: null },
    ],
    description: "بابت سفارش",
  }),
  // Each reading is a function, so "yesterday" is worked out per request and not once at startup.
  // The account is left as two candidates for the user to choose from.
  expense: () => ({
    kind: "EXPENSE",
    amount: 2_000_000,
    description: "قبض برق",
    account: {
      status: "CANDIDATES",
      raw: "برق",
      candidates: [
        { value: "gl-6103", label: "آب، برق و گاز", hint: "هزینه‌های فروشگاه" },
        { value: "gl-6106", label: "تعمیر و نگهداری", hint: "هزینه‌های فروشگاه" },
      ],
    },
    paidFrom: exact("cashbox", "صندوق پیروزی"),
    effectiveDate: addDays(todayIso(), -1),
  }),
  "purchase-invoice": (c) => ({
    supplier: supplier(c),
    lines: [{ ...goods(c), quantity: 20, unitPrice: 300_000 }],
    shipping: 150_000,
    supplierInvoiceNo: "۱۴۰۲",
  }),
  "sales-checkout": (c) => ({
    customer: person(c),
    lines: [{ ...goods(c), unitPrice: null, catalogUnitPrice: null, note: "" }],
    terms: "CASH",
    payments: [],
  }),
};
READINGS["sales-order"] = READINGS["sales-checkout"];

export const formMagic: Feature = (app) => {
  app.post(
    "/v0/form-magic/:target",
    can("treasury.record", "expenses.record", "inventory.documents", "orders.create"),
    async (c) => {
      const { voiceFile, images } = await c.req.parseBody({ all: true });
      const read = READINGS[c.req.param("target")];
      // An unknown form name gets the same reply as a request without files.
      if (!read || !(voiceFile || images)) return invalid(c, "صدا یا عکسی فرستاده نشد");
      // Photos alone have no transcript.
      const transcript = voiceFile ? "این نوشتهٔ صدای شماست." : null;
      return ok(c, { fields: read(c), source: { currencyCode: "TMN", transcript }, checks: [] });
    },
  );
};
