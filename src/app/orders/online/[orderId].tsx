export { OnlineOrderScreen as default } from "@/features/orders/online/online-order-screen";
