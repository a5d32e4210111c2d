export { InventoryDocumentDetailsPage as default } from "@/features/inventory/older/document-screen";
