export { ManagePage as default } from "@/features/catalog/manage-screen";
