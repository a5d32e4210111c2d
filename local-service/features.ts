import { auth } from "./auth";
import { branches } from "./catalog/branches";
import { labels } from "./catalog/labels";
import { magic } from "./catalog/magic";
import { products } from "./catalog/products";
import { vocabulary } from "./catalog/vocabulary";
import type { Feature } from "./context";
import { customers } from "./customers";
import { deposits } from "./deposits";
import { devices } from "./devices";
import { files } from "./files";
import { instalments } from "./instalments";
import { onlineOrders } from "./online-orders";
import { openBalances } from "./open-balances";
import { adjustmentTypes } from "./orders/adjustments";
import { orders } from "./orders/orders";
import { pos } from "./orders/pos";
import { parties } from "./parties";
import { paymentMethods } from "./payment-methods";
import { salesInvoices } from "./sales-invoices";
import { settings } from "./settings";
import { shopStart } from "./shop-start";
import { terminals } from "./terminals/terminals";

export const features: Feature[] = [
  auth,
  devices,
  settings,
  shopStart,
  files,
  products,
  vocabulary,
  branches,
  labels,
  magic,
  customers,
  parties,
  paymentMethods,
  pos,
  orders,
  adjustmentTypes,
  deposits,
  instalments,
  onlineOrders,
  salesInvoices,
  openBalances,
  terminals,
];
