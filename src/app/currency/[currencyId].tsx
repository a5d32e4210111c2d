export { EditCurrency as default } from "@/features/catalog/currencies/currency-screens";
