import { formatOrderNumber } from "../orders/order-number";
import type { CardEntityType, CardItem } from "./card-data";
import { type Members, members, textOf } from "./untrusted";

/**
 * Converts a record from the service to the data of its card. Returns null if the record has no id or, unless it is an
 * order or a customer, no name.
 */
export function cardItemOf(entityType: CardEntityType, value: unknown): CardItem | null {
  const record = members(value);
  const id = readId(record?.id);
  if (!record || !id) return null;
  const name = NAME[entityType](record, id);
  if (!name) return null;
  const actions = entityType === "order" || entityType === "customer" ? ["view"] : ["view", "edit"];
  return { id, name, actions, ...FIELDS[entityType](record) };
}

export function readId(value: unknown): number | null {
  if (typeof value !== "number" && (typeof value !== "string" || !value.trim())) return null;
  const id = Number(value);
  return Number.isFinite(id) && id !== 0 ? id : null;
}

/** Returns the first value that is a non-blank string, trimmed, or null. */
const firstName = (...values: unknown[]) =>
  values.map((value) => textOf(value)?.trim()).find((name) => name) ?? null;

const fullName = (person: Members | null) =>
  [firstName(person?.firstName), firstName(person?.lastName)].filter((part) => part).join(" ");

const NAME: Record<CardEntityType, (record: Members, id: number) => string | null> = {
  product: ({ name }) => firstName(name),
  category: ({ name }) => firstName(name),
  unit: ({ typeLabel, baseUnitLabel, name }) => firstName(typeLabel, baseUnitLabel, name),
  currency: ({ name }) => firstName(name),
  order: ({ orderNumber }) => `سفارش ${formatOrderNumber(textOf(orderNumber), "fa")}`,
  customer: (record, id) => firstName(fullName(record), record.name, record.mobile) ?? `مشتری #${id}`,
};

const FIELDS: Record<CardEntityType, (record: Members) => Members> = {
  product: productFields,
  category: (record) => ({
    parentCategory: members(record.parent)?.name,
    productCount: members(record._count)?.products,
    active: record.active,
  }),
  unit: ({ symbol, name, type }) => ({ symbol: symbol || name, type }),
  currency: ({ symbol, code }) => ({ symbol, code }),
  order: orderFields,
  customer: (record) => ({
    mobile: record.mobile,
    email: record.email,
    orderCount: record.ordersCount ?? members(record._count)?.orders,
    totalSpent: record.totalSpent,
  }),
};

const firstOf = (list: unknown) => (Array.isArray(list) ? members(list[0]) : null);

function productFields(record: Members): Members {
  const variant = firstOf(record.variants);
  const price = firstOf(variant?.prices);
  const currency = members(price?.currency);
  const image = members(record.image);
  const unit = members(record.unit);
  return {
    price: price?.price,
    currency: currency?.symbol || currency?.code,
    currencyCode: currency?.code,
    category: firstOf(record.categories)?.name,
    imageUrl: image?.url ?? record.imageUrl,
    thumbUrl: image?.thumbUrl ?? record.imageUrl,
    unit: unit?.baseUnitLabel ?? unit?.typeLabel,
    barcode: variant?.barcode,
    active: record.active,
  };
}

function orderFields(record: Members): Members {
  const currency = members(record.currency);
  const user = members(record.user);
  return {
    orderNumber: textOf(record.orderNumber),
    status: record.status ?? record.saleStatus,
    paymentStatus: record.paymentStatus,
    total: record.total ?? record.totalAmount ?? record.grandTotal,
    currency: currency?.symbol ?? record.currencySymbol ?? currency?.code ?? record.currencyCode,
    currencyCode: currency?.code ?? record.currencyCode,
    customerName: firstName(members(record.customer)?.name, user?.name, fullName(user)) ?? undefined,
    itemsCount:
      record.itemsCount ??
      (Array.isArray(record.items) ? record.items.length : members(record._count)?.items),
    createdAt: record.createdAt,
  };
}
