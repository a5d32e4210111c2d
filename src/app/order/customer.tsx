export { OrderCustomerScreen as default } from "@/features/sale/customer/order-customer-screen";
