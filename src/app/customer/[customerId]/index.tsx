export { EditCustomer as default } from "@/features/parties/customer-screens";
