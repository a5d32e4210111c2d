export { CreateInventoryDocumentPage as default } from "@/features/inventory/form/create-document-screen";
