export { OrderDetailsPage as default } from "@/features/orders/details/order-details-screen";
