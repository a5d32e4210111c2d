export { CreateProduct as default } from "@/features/catalog/product-form/product-screens";
