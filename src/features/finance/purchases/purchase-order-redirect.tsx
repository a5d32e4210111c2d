import { Redirect } from "expo-router";
import { FINANCE_ROUTES } from "../core/routes";

/** Redirects old links to purchase orders to the form for a new purchase invoice. */
export function PurchaseOrderRedirect() {
  return <Redirect href={FINANCE_ROUTES.recordPurchase} />;
}
