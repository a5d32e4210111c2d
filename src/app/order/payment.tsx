export { OrderPaymentScreen as default } from "@/features/sale/payment/order-payment-screen";
