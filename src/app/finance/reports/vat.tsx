export { VatReportScreen as default } from "@/features/finance/reports/vat/vat-report-screen";
