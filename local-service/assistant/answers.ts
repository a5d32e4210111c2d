import type { ToolResultEntry } from "@/domain/assistant/card-data";
import type { ChatInteraction, InteractionAnswer } from "@/domain/assistant/interaction";
import { addDays, tehranDayOf, todayIso } from "@/domain/dates/jalali";
import { catalogOf, type Product } from "../catalog/records";
import { currencyOf } from "../money";
import { ordersOf } from "../orders/records";
import { customersOf } from "../sample/customers";
import type { Place } from "../shop";

/** One part of an assistant answer. A `Run` streams the parts in order. */
export type Beat =
  | { header: string }
  | { task: { taskName: string; toolName: string }; response: unknown }
  | { result: ToolResultEntry }
  | { say: string }
  | { ask: Omit<ChatInteraction, "interactionId">; onAnswer: (answer: InteractionAnswer) => Beat[] }
  | { suggest: string[] };

const count = (number: number) => number.toLocaleString("fa-IR");

const productRecord = (place: Place, { id, name, active, variants }: Product) => ({
  id,
  name,
  active,
  variants: variants.slice(0, 1).map(({ systemBarcode, prices }) => ({
    barcode: systemBarcode,
    prices: prices.map(({ price, currencyId }) => ({ price, currency: currencyOf(place, currencyId) })),
  })),
});

function salesReport(place: Place): Beat[] {
  const days = Array.from({ length: 7 }, (_, index) => addDays(todayIso(), -index));
  const paid = ordersOf(place).filter(({ paymentStatus }) => paymentStatus === "PAID");
  const rows = days.map((day) => {
    const orders = paid.filter(({ createdAt }) => tehranDayOf(createdAt) === day);
    const total = orders.reduce((sum, order) => sum + order.total, 0);
    const name = new Date(`${day}T09:00:00Z`).toLocaleDateString("fa-IR", { weekday: "long" });
    return { name, orders: orders.length, total };
  });
  const total = rows.reduce((sum, row) => sum + row.total, 0);
  const table = rows.map((row) => `| ${row.name} | ${count(row.orders)} | ${count(row.total)} |`);
  return [
    { header: "فروش هفت روز گذشته را جمع می‌زنم" },
    { task: { taskName: "گزارش فروش", toolName: "sales_report" }, response: rows },
    {
      say: `در هفت روز گذشته **${count(total)} تومان** فروش پرداخت‌شده داشتید.\n\n### فروش روزانه\n\n| روز | سفارش | فروش (تومان) |\n|---|---|---|\n${table.join("\n")}\n`,
    },
    { suggest: ["موجودی کدام کالاها کم است؟", "آخرین سفارش را نشان بده"] },
  ];
}

function productList(place: Place): Beat[] {
  const { products } = catalogOf(place);
  const stockOf = ({ variants }: Product) =>
    variants.flatMap(({ stock }) => stock).reduce((sum, { quantity }) => sum + quantity, 0);
  const lowest = [...products].sort((one, other) => stockOf(one) - stockOf(other)).slice(0, 5);
  if (lowest.length === 0) return [{ say: "هنوز محصولی ثبت نکرده‌اید." }];
  const items = lowest.map((product) => productRecord(place, product));
  return [
    { header: "موجودی انبار را نگاه می‌کنم" },
    { task: { taskName: "محصولات", toolName: "list_products" }, response: items },
    { result: { toolName: "list_products", result: { success: true, payload: { items } } } },
    { say: "این‌ها از همه کمتر موجودی دارند." },
    { suggest: ["فروش این هفته چقدر بود؟"] },
  ];
}

function latestOrder(place: Place): Beat[] {
  const [order] = ordersOf(place);
  if (!order) return [{ say: "هنوز سفارشی ثبت نشده است." }];
  const { id, orderNumber, status, paymentStatus, total, items, createdAt } = order;
  const customer = customersOf(place).find((one) => one.id === order.userId);
  const { code, symbol } = currencyOf(place, order.currencyId);
  const record = {
    id,
    orderNumber,
    status,
    paymentStatus,
    total,
    createdAt,
    itemsCount: items.length,
    currency: { code, symbol },
    customer: customer && { name: `${customer.firstName} ${customer.lastName}`.trim() },
  };
  return [
    { task: { taskName: "سفارش‌ها", toolName: "get_order" }, response: record },
    { result: { toolName: "get_order", cardType: "order", result: { success: true, payload: record } } },
    { say: "آخرین سفارش فروشگاه این است." },
  ];
}

function deactivate(place: Place): Beat[] {
  const product = catalogOf(place).products.find(({ active }) => active);
  if (!product) return [{ say: "محصول فعالی پیدا نکردم." }];
  return [
    { header: "پیش از تغییر می‌پرسم" },
    {
      ask: {
        kind: "confirm",
        question: `«${product.name}» غیرفعال شود؟ دیگر در فروش و ویترین دیده نمی‌شود.`,
        allowFreeText: true,
        confirmLabel: "بله، غیرفعال شود",
        declineLabel: "نه",
      },
      onAnswer: ({ selectedValues }) => {
        if (!selectedValues.includes("accept")) return [{ say: "باشد، چیزی را تغییر ندادم." }];
        product.active = false;
        return [
          { task: { taskName: "تغییر محصول", toolName: "update_product" }, response: { id: product.id } },
          { say: `«${product.name}» غیرفعال شد.` },
        ];
      },
    },
  ];
}

function askForReport(place: Place): Beat[] {
  return [
    {
      ask: {
        kind: "single_choice",
        question: "کدام گزارش را آماده کنم؟",
        allowFreeText: true,
        options: [
          { value: "sales", label: "فروش", description: "هفت روز گذشته" },
          { value: "stock", label: "موجودی", description: "کالاهای رو به پایان" },
        ],
      },
      onAnswer: ({ selectedValues, freeText = "" }) =>
        selectedValues.includes("stock") || freeText.includes("موجودی")
          ? productList(place)
          : salesReport(place),
    },
  ];
}

const TOPICS: [words: RegExp, answer: (place: Place) => Beat[]][] = [
  [/غیرفعال/, deactivate],
  [/گزارش/, askForReport],
  [/فروش|درآمد/, salesReport],
  [/سفارش/, latestOrder],
  [/محصول|کالا|موجودی|انبار/, productList],
];

export function answerTo(place: Place, text: string, files: number): Beat[] {
  const topic = TOPICS.find(([words]) => words.test(text));
  if (topic) return topic[1](place);
  const seen = files > 0 ? `${count(files)} فایل شما را دریافت کردم. ` : "";
  return [
    {
      say: `${seen}دربارهٔ فروش، سفارش‌ها و موجودی فروشگاه می‌توانید از من بپرسید.\n\n- فروش این هفته چقدر بود؟\n- موجودی کدام کالاها کم است؟`,
    },
    { suggest: ["فروش این هفته چقدر بود؟", "موجودی کدام کالاها کم است؟"] },
  ];
}
