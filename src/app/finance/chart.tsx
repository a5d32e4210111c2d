export { ChartScreen as default } from "@/features/finance/accounting/chart/chart-screen";
