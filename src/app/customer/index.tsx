export { CreateCustomer as default } from "@/features/parties/customer-screens";
