export { StockDocumentPage as default } from "@/features/inventory/stock/stock-document-screen";
