export { default } from "@/features/settings/payment-methods/payment-methods-screen";
