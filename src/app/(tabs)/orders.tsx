export { OrdersPage as default } from "@/features/orders/tab/orders-screen";
