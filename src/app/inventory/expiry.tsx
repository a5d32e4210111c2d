export { LowStockPage as default } from "@/features/inventory/low-stock/low-stock-screen";
