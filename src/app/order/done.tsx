export { OrderDoneScreen as default } from "@/features/sale/done/order-done-screen";
