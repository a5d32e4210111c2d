export { CreateCategory as default } from "@/features/catalog/categories/category-screens";
