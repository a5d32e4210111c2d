export { EditSupplier as default } from "@/features/parties/suppliers/supplier-screens";
