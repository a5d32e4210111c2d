import { catalogOf } from "../catalog/records";
import { depositsOf } from "../deposits";
import { booksOf } from "../finance/records";
import { plansOf } from "../installments";
import { invoicesOf } from "../invoices";
import { ordersOf } from "../orders/records";
import type { Place } from "../shop";
import { customersOf } from "./customers";
import { olderSalesOf } from "./older-sales";
import { onlineOrdersOf } from "./online-orders";
import { suppliersOf } from "./suppliers";

/** Factors that make most amounts 10 to 13 digits long. `BOOKS` is for amounts that are larger already. */
const TILL = 123_457;
const BOOKS = 12_347;

const isMoney = (name: string) =>
  /^(price|amount|total|debit|credit|balance|remaining|held|due|refundable|(un)?allocated)$|(Price|Amount|Total|total|Cost|Fee|Payment|Held|Out)$/.test(
    name,
  );

/** Multiplies all amounts in `value`, at any depth. They are stored as numbers or as strings of digits. */
function multiply(value: unknown, factor: number, seen = new Set<unknown>()) {
  if (typeof value !== "object" || value === null || seen.has(value)) return;
  seen.add(value);
  const record = value as Record<string, unknown>;
  for (const [name, own] of Object.entries(record)) {
    if (isMoney(name) && typeof own === "number") record[name] = own * factor;
    else if (isMoney(name) && /^\d+$/.test(String(own))) record[name] = String(Number(own) * factor);
    else multiply(own, factor, seen);
  }
}

/** Makes names as long and amounts as large as screens must be able to show. */
export function stretch(place: Place) {
  const { products, categories, branches, pointsOfSale } = catalogOf(place);
  place.business.name += " و فروشگاه زنجیره‌ای لوازم آشپزخانهٔ برادران محمدی‌نژاد";
  for (const one of products) one.name += " با جعبهٔ هدیهٔ چوبی و ضمانت پنج‌سالهٔ خدمات پس از فروش";
  for (const one of categories) one.name += " و لوازم جانبی آشپزخانه‌های صنعتی";
  for (const one of [...branches, ...pointsOfSale]) one.name += " (طبقهٔ دوم مرکز خرید بزرگ ولیعصر)";
  for (const one of customersOf(place)) {
    one.firstName += " سیدمحمدمهدی";
    one.lastName += " حسینی طباطبایی اردکانی";
  }
  for (const one of suppliersOf(place)) one.name += " شرکت تولیدی و بازرگانی صنایع چوب سبزاندیشان البرز";

  const books = booksOf(place);
  for (const one of books.accounts) one.name += " شعبهٔ مرکزی میدان فردوسی";
  // Create all sample records before multiplying any, because some take their amounts from others.
  const owed = [books, suppliersOf(place), olderSalesOf(place)];
  const sales = [
    ordersOf(place),
    onlineOrdersOf(place),
    invoicesOf(place),
    depositsOf(place),
    plansOf(place),
  ];
  // Objects that occur in both lists, such as a shipment, must be multiplied only once.
  const seen = new Set<unknown>();
  multiply([products, ...sales], TILL, seen);
  multiply(owed, BOOKS, seen);
}
