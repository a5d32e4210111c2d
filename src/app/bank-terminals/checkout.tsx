export { TerminalCheckoutScreen as default } from "@/features/sale/payment/terminal/checkout-screen";
