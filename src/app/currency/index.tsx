export { CreateCurrency as default } from "@/features/catalog/currencies/currency-screens";
