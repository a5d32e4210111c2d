export { TerminalCheckoutScreen as default } from "@/features/bank-terminals/checkout/checkout-screen";
