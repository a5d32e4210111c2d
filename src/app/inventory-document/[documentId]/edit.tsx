export { EditInventoryDocumentPage as default } from "@/features/inventory/form/edit-document-screen";
