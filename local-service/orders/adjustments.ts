/*
 * Keeps the shop's kinds of invoice additions and deductions, and works out their amounts for a
 * sale. `createOrder` passes the chosen rows and the pre-tax amount to `adjustmentsOf`, then adds
 * the returned net to the order total. The routes list the types and add standard or custom ones
 * to the same list that sales look them up in.
 */
import {
  computeInvoiceAdjustments,
  INVOICE_ADJUSTMENT_DIRECTION_LABELS,
  INVOICE_ADJUSTMENT_DIRECTIONS,
  INVOICE_ADJUSTMENT_MODES,
  type InvoiceAdjustmentDirection,
  type InvoiceAdjustmentMode,
  STANDARD_INVOICE_ADJUSTMENT_TYPES,
} from "@/domain/orders/invoice-adjustments";
import { can, type Feature } from "../context";
import { type Body, bodyOf, invalid, notFound, ok, Refusal, textOf } from "../reply";
import { type Place, records } from "../shop";

interface AdjustmentType {
  id: string;
  name: string;
  code: string | null;
  direction: InvoiceAdjustmentDirection;
  directionLabel: string;
  mode: InvoiceAdjustmentMode;
  defaultValue: number | null;
  isActive: boolean;
}

/**
 * Takes the label from the direction, so the two agree. Callers that give neither direction nor
 * mode get a fixed addition.
 */
const newType = (
  id: string,
  name: string,
  code: string | null,
  direction: InvoiceAdjustmentDirection = "ADDITION",
  mode: InvoiceAdjustmentMode = "FIXED",
): AdjustmentType => ({
  id,
  name,
  code,
  direction,
  directionLabel: INVOICE_ADJUSTMENT_DIRECTION_LABELS[direction],
  mode,
  defaultValue: null,
  isActive: true,
});

const typesOf = records("adjustment-types", (): AdjustmentType[] => [
  { ...newType("1", "هزینه پیک", "COURIER"), defaultValue: 60_000 },
]);

/** Calculates a sale's additions and deductions, which are not taxed. Percentages are calculated from `base`. */
export function adjustmentsOf(place: Place, chosen: Body[], base: number) {
  // The amount comes from the request, not from `defaultValue`; a missing or unreadable value
  // counts as 0. An unknown or inactive type stops the whole sale.
  const rows = chosen.map((row) => {
    const type = typesOf(place).find((one) => one.id === row.typeId && one.isActive);
    if (!type) throw new Refusal("ADJUSTMENT_TYPE_NOT_FOUND", "نوع اضافه یا کسر پیدا نشد");
    return { ...type, value: Number(row.value) || 0 };
  });
  // Amounts are matched to rows by position, so `rows` must not be reordered or filtered between
  // the calculation and the result.
  const { rows: amounts, net } = computeInvoiceAdjustments(base, rows);
  return {
    net,
    rows: rows.map(({ name, direction }, index) => ({
      id: index + 1,
      name,
      direction,
      amount: amounts[index].amount,
    })),
  };
}

const PATH = "/v0/accounting/invoice-adjustment-types";

export const adjustmentTypes: Feature = (app) => {
  app.get(PATH, (c) => ok(c, { types: typesOf(c.var) }));

  app.post(`${PATH}/standard`, can("orders.create"), async (c) => {
    const { key } = await bodyOf(c);
    const standard = STANDARD_INVOICE_ADJUSTMENT_TYPES.SALE.find((one) => one.key === key);
    if (!standard) return notFound(c, "نوع اضافه یا کسر");
    const types = typesOf(c.var);
    // Looks for the standard type by its code, so asking for it again returns the existing entry
    // and adds no duplicate.
    const known = types.find((one) => one.code === standard.code);
    // The next id is the list length plus one, which stays unique only as long as types are not
    // removed.
    const type = known ?? newType(String(types.length + 1), standard.name, standard.code);
    if (!known) types.push(type);
    return ok(c, { type });
  });

  app.post(PATH, can("accounting.settings"), async (c) => {
    const body = await bodyOf(c);
    const name = textOf(body.name);
    // Searching the allowed values turns free input into a known direction, or `undefined`, which
    // is refused below together with an empty name.
    const direction = INVOICE_ADJUSTMENT_DIRECTIONS.find((one) => one === body.direction);
    const mode = INVOICE_ADJUSTMENT_MODES.find((one) => one === body.mode);
    if (!name || !direction || !mode) return invalid(c, "نام و نوع ردیف را وارد کنید");
    const types = typesOf(c.var);
    const type = newType(String(types.length + 1), name, null, direction, mode);
    types.push(type);
    return ok(c, { type }, "نوع تازه ثبت شد");
  });
};
