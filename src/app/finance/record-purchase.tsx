export { RecordPurchaseScreen as default } from "@/features/finance/purchases/record/record-purchase-screen";
