export { CreateSupplier as default } from "@/features/parties/suppliers/supplier-screens";
