export { OnlineOrdersScreen as default } from "@/features/orders/online/online-orders-screen";
