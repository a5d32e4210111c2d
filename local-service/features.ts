/*
 * Gathers the service's features into one ordered list. Each entry is a function that adds its own
 * routes to the app it is given, so importing a feature is not enough: it takes part only once it
 * is in the list as well.
 */
import { account } from "./account";
import { assistant } from "./assistant/assistant";
import { auth } from "./auth";
import { businessProfile } from "./business-profile";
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
import { finance } from "./finance/index";
import { home } from "./home";
import { inbox } from "./inbox/conversations";
import { installments } from "./installments";
import { inventory } from "./inventory/inventory";
import { invoices } from "./invoices";
import { notifications } from "./notifications";
import { onlineOrders } from "./online-orders";
import { openBalances } from "./open-balances";
import { adjustmentTypes } from "./orders/adjustments";
import { orders } from "./orders/orders";
import { pos } from "./orders/pos";
import { paymentMethods } from "./payment-methods";
import { salesInvoices } from "./sales-invoices";
import { sandbox } from "./sandbox";
import { settings } from "./settings";
import { shipping } from "./shipping";
import { shopIntakes } from "./shop-intakes";
import { shopStart } from "./shop-start";
import { skills } from "./skills";
import { sms } from "./sms";
import { storeSite } from "./store-site";
import { studio } from "./studio/studio";
import { suppliers } from "./suppliers";
import { terminals } from "./terminals/terminals";

/**
 * Applied from first to last, the list also sets the order in which routes are registered. Hono
 * tries handlers that match the same request in that order, so where two features overlap, the one
 * with the fixed path has to stand before the one with a parameter in that place. Check for such
 * overlaps before moving an entry or adding a new one.
 */
export const features: Feature[] = [
  auth,
  devices,
  settings,
  shopStart,
  shopIntakes,
  sandbox,
  storeSite,
  files,
  variants,
  productForm,
  products,
  vocabulary,
  branches,
  labels,
  magic,
  customers,
  suppliers,
  paymentMethods,
  pos,
  orders,
  adjustmentTypes,
  deposits,
  installments,
  finance,
  onlineOrders,
  salesInvoices,
  invoices,
  openBalances,
  inventory,
  terminals,
  home,
  notifications,
  account,
  businessProfile,
  sms,
  shipping,
  skills,
  assistant,
  inbox,
  studio,
];
