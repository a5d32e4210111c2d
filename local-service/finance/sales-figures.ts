/*
 * Turns the journal entries of sales and returns into the figures of the sales reports. `soldIn`
 * reduces the entries of a period to a list of `SoldOrder`, and that list is the input of both
 * `salesPerformance`, which totals it, and `salesDimensions`, which splits it by channel or
 * category. Net sales and cost come from the ledger lines, while the order, if one is found, adds
 * the discount, quantity, channel and items. Nothing here changes the books.
 */
import type {
  SalesDimension,
  SalesDimensionsReply,
  SalesPerformanceReply,
} from "@/domain/accounting/report-records";
import { allocateLargestRemainder } from "@/domain/money/allocate";
import { catalogOf } from "../catalog/records";
import { findVariant } from "../inventory/stock";
import { type Order, ordersOf } from "../orders/records";
import type { Place } from "../shop";
import { type Books, balanceOf } from "./books";
import { GL } from "./chart";

/**
 * These must match the `sourceType` that `bookSale` and `bookReturn` write, or their entries drop
 * out of the reports.
 */
const SALES = ["SaleOrder", "SaleReturn"];

interface SoldOrder {
  /** Undefined for sales from before the shop had the app. Their figures come from the journal entries alone. */
  order?: Order;
  /**
   * Also true when a booked sale was cancelled, because `bookReturn` posts both cases as
   * "SaleReturn".
   */
  isReturn: boolean;
  /**
   * Without tax, and negative for returns. A sale of 110,000 with 10,000 tax credits the sales
   * account with 100,000; its balance is -100,000, which `soldIn` negates to 100,000.
   */
  netSales: number;
  cost: number;
  discount: number;
  quantity: number;
}

/**
 * Gives one element per journal entry, not per order: an order with one return yields two. Returns
 * carry no discount or quantity, so these two figures describe what was sold before returns. An
 * entry without an order counts as one piece.
 */
export function soldIn(place: Place, books: Books, isWithin: (day: string) => boolean): SoldOrder[] {
  const orders = ordersOf(place);
  return books.entries
    .filter(({ sourceType, effectiveDate }) => SALES.includes(sourceType ?? "") && isWithin(effectiveDate))
    .map(({ sourceId, sourceType, lines }) => {
      const isReturn = sourceType === "SaleReturn";
      const order = orders.find((one) => String(one.id) === sourceId);
      return {
        order,
        netSales: -balanceOf(lines.filter((line) => line.accountId === GL.SALES)),
        cost: balanceOf(lines.filter((line) => line.accountId === GL.COST_OF_SALES)),
        isReturn,
        discount: isReturn ? 0 : (order?.discountTotal ?? 0),
        quantity: isReturn ? 0 : (order?.items.reduce((sum, item) => sum + item.quantity, 0) ?? 1),
      };
    });
}

const sumOf = (sold: readonly SoldOrder[], field: "netSales" | "cost" | "discount" | "quantity") =>
  sold.reduce((sum, one) => sum + one[field], 0);

/**
 * Gross sales are rebuilt from the net. With a sale of 100,000 net after a discount of 10,000, and
 * a return of 30,000, net sales are 70,000, returns 30,000 and gross sales 70,000 + 10,000 +
 * 30,000 = 110,000. The margin is null without net sales, as there is nothing to divide by.
 */
export function salesPerformance(sold: readonly SoldOrder[]): SalesPerformanceReply {
  const netSales = sumOf(sold, "netSales");
  const cogs = sumOf(sold, "cost");
  const discount = sumOf(sold, "discount");
  const grossProfit = netSales - cogs;
  const returns = -sumOf(
    sold.filter(({ isReturn }) => isReturn),
    "netSales",
  );
  return {
    totals: {
      quantity: sumOf(sold, "quantity"),
      netSales,
      cogs,
      grossProfit,
      marginPercent: netSales === 0 ? null : (grossProfit / netSales) * 100,
      grossSales: netSales + discount + returns,
      discount,
      returns,
    },
  };
}

type Part = { key: string; title: string; netSales: number; discount: number; quantity: number };

/** Sums up the sales by channel or category. The amounts of the rows add up exactly to the totals. */
export function salesDimensions(
  place: Place,
  sold: readonly SoldOrder[],
  by: SalesDimension,
): SalesDimensionsReply {
  const parts = sold.flatMap((one) => (by === "category" ? categoriesOf(place, one) : [channelOf(one)]));
  const amountsOf = (own: readonly Part[], documents: number) => {
    const netSales = own.reduce((sum, part) => sum + part.netSales, 0);
    const discount = own.reduce((sum, part) => sum + part.discount, 0);
    const quantity = own.reduce((sum, part) => sum + part.quantity, 0);
    // Leaving out negative parts has the same effect as adding the returns back to the net sales
    // in `salesPerformance`.
    const sold = own.reduce((sum, part) => sum + Math.max(0, part.netSales), 0);
    return { netSales, discount, quantity, documents, grossSales: sold + discount };
  };
  // A Set keeps insertion order, so the rows follow the first appearance of their key.
  const keys = [...new Set(parts.map(({ key }) => key))];
  const rows = keys.map((key) => {
    const own = parts.filter((part) => part.key === key);
    return { key, title: own[0].title, depth: 0, ...amountsOf(own, own.length) };
  });
  return { rows, totals: amountsOf(parts, sold.length) };
}

function channelOf({ order, netSales, discount, quantity }: SoldOrder): Part {
  const [key, title] = !order
    ? ["INVOICE", "فاکتور"]
    : order.posId
      ? ["POS", "صندوق فروش"]
      : ["PHONE", "سفارش"];
  return { key, title, netSales, discount, quantity };
}

/**
 * Splits one entry over the items of its order, in proportion to their subtotals. An item counts
 * towards its first category alone, so that its amount does not appear in two rows.
 */
function categoriesOf(place: Place, { order, isReturn, netSales, discount, quantity }: SoldOrder): Part[] {
  const items = order?.items ?? [];
  if (items.length === 0) return [{ key: "none", title: "بدون دسته", netSales, discount, quantity }];
  // BigInt accepts whole numbers only, hence the rounding. The minimum of 1 keeps the sum of the
  // weights above zero even if all items were free.
  const weights = items.map(({ subtotal }) => BigInt(Math.max(1, Math.round(subtotal))));
  // Allocates the absolute amount and puts the sign back afterwards, so returns are split like
  // sales. For -100 and the weights 1 and 2, the shares are 33 and 67, which become -33 and -67.
  const shares = (amount: number) =>
    allocateLargestRemainder(BigInt(Math.abs(amount)), weights).map(
      (part) => Math.sign(amount) * Number(part),
    );
  const [sales, discounts] = [shares(netSales), shares(discount)];
  return items.map((item, index) => {
    const [categoryId] = findVariant(place, item.variantId)?.product.categoryIds ?? [];
    const category = catalogOf(place).categories.find(({ id }) => id === categoryId);
    return {
      key: String(categoryId ?? "none"),
      title: category?.name ?? "بدون دسته",
      netSales: sales[index],
      discount: discounts[index],
      quantity: isReturn ? 0 : item.quantity,
    };
  });
}
