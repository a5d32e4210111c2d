export { OrderFlowLayout as default } from "@/features/sale/order-flow-layout";
