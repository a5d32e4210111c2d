export { ReportsHubScreen as default } from "@/features/finance/reports/reports-hub-screen";
