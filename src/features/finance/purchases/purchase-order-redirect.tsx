import { Redirect } from "expo-router";
import { FINANCE_ROUTES } from "../core/routes";

/** Old links to purchase orders lead to the purchase invoice. */
export function PurchaseOrderRedirect() {
  return <Redirect href={FINANCE_ROUTES.recordPurchase} />;
}
