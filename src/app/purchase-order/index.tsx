export { PurchaseOrderRedirect as default } from "@/features/finance/purchases/purchase-order-redirect";
