import { toDate } from "../dates/finance-labels";
import { formatJalaliNumeric, localDay } from "../dates/jalali";
import { formatOrderNumber } from "../orders/order-number";
import { orderStatusLabels, paymentStatusLabels, statusLabel } from "../orders/status";
import { faNumber } from "../text/fa-number";
import type { CardEntityType, CardItem } from "./card-data";
import type { ListCard } from "./card-rows";
import type { ParsedTable } from "./parsed-table";
import { textOf } from "./untrusted";

const COLUMN_LABELS: Readonly<Record<string, string>> = {
  id: "شناسه",
  orderNumber: "شماره سفارش",
  name: "نام",
  price: "قیمت",
  currency: "ارز",
  category: "دسته‌بندی",
  unit: "واحد",
  discount: "تخفیف",
  barcode: "بارکد",
  active: "وضعیت",
  symbol: "نماد",
  code: "کد",
  type: "نوع",
  parentCategory: "دسته والد",
  productCount: "تعداد محصول",
  status: "وضعیت",
  paymentStatus: "وضعیت پرداخت",
  total: "مبلغ کل",
  customerName: "مشتری",
  itemsCount: "تعداد اقلام",
  createdAt: "تاریخ",
  mobile: "موبایل",
  email: "ایمیل",
  orderCount: "تعداد سفارش",
  totalSpent: "مجموع خرید",
};

const TITLES: Partial<Record<CardEntityType, string>> = {
  product: "فهرست محصولات",
  category: "فهرست دسته‌بندی‌ها",
  order: "فهرست سفارش‌ها",
  customer: "فهرست مشتریان",
};

/** Fields without a column. An order is identified by its number, so its name and ids are hidden too. */
const HIDDEN = { order: ["actions", "id", "name", "publicId", "localId"], others: ["actions"] };
const NOTHING = "—";
const DATE = /^\d{4}-\d{2}-\d{2}(?:T\d{2}:\d{2}.*)?$/;

export const listCardTitle = ({ entityType }: Pick<ListCard, "entityType">) => TITLES[entityType] ?? "گزارش";

export function convertListCardToMarkdownTable(card: ListCard, keyPrefix: string): ParsedTable {
  const { entityType, items } = card;
  const leading = entityType === "order" ? ["orderNumber"] : ["id", "name"];
  const hidden = entityType === "order" ? HIDDEN.order : HIDDEN.others;
  const columns = new Set([
    ...leading,
    ...items.flatMap(Object.keys).filter((name) => !hidden.includes(name)),
  ]);
  return {
    key: `${keyPrefix}-${entityType}`,
    headers: [...columns].map((name) => (Object.hasOwn(COLUMN_LABELS, name) ? COLUMN_LABELS[name] : name)),
    rows: items.map((item) => [...columns].map((name) => cell(item, name))),
  };
}

function cell(item: CardItem, name: string): string {
  const text = textOf(item[name]);
  if (name === "orderNumber") return formatOrderNumber(text, "fa");
  if (name === "status" && text) return statusLabel(orderStatusLabels, text);
  if (name === "paymentStatus" && text) return statusLabel(paymentStatusLabels, text);
  return formatCellValue(item[name]);
}

function formatCellValue(value: unknown): string {
  if (typeof value === "boolean") return value ? "فعال" : "غیرفعال";
  if (typeof value === "number") return faNumber(value);
  if (typeof value === "string") return formatText(value.trim());
  if (!Array.isArray(value)) return NOTHING;
  const parts = value.map(formatCellValue).filter((part) => part !== NOTHING);
  return parts.join("، ") || NOTHING;
}

function formatText(text: string): string {
  const date = DATE.test(text) ? toDate(text) : undefined;
  return date ? formatJalaliNumeric(localDay(date)) : text || NOTHING;
}
