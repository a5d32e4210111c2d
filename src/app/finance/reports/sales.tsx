export { SalesReportScreen as default } from "@/features/finance/reports/sales/sales-report-screen";
