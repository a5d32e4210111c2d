export { PurchaseScreen as default } from "@/features/finance/purchases/detail/purchase-screen";
