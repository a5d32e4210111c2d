import { auth } from "./auth";
import { branches } from "./catalog/branches";
import { labels } from "./catalog/labels";
import { magic } from "./catalog/magic";
import { productForm } from "./catalog/product-form";
import { products } from "./catalog/products";
import { variants } from "./catalog/variants";
import { vocabulary } from "./catalog/vocabulary";
import type { Feature } from "./context";
import { customers } from "./customers";
import { deposits } from "./deposits";
import { devices } from "./devices";
import { files } from "./files";
import { home } from "./home";
import { instalments } from "./instalments";
import { inventory } from "./inventory/inventory";
import { invoices } from "./invoices";
import { notifications } from "./notifications";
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
import { suppliers } from "./suppliers";
import { terminals } from "./terminals/terminals";

export const features: Feature[] = [
  auth,
  devices,
  settings,
  shopStart,
  files,
  variants,
  productForm,
  products,
  vocabulary,
  branches,
  labels,
  magic,
  customers,
  parties,
  suppliers,
  paymentMethods,
  pos,
  orders,
  adjustmentTypes,
  deposits,
  instalments,
  onlineOrders,
  salesInvoices,
  invoices,
  openBalances,
  inventory,
  terminals,
  home,
  notifications,
];
