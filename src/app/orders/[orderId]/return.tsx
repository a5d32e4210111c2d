export { OrderReturnPage as default } from "@/features/sale/return/order-return-page";
