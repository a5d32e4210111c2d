export { EditCategory as default } from "@/features/catalog/categories/category-screens";
