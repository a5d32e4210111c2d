export { EditProduct as default } from "@/features/catalog/product-form/product-screens";
