export { AgingScreen as default } from "@/features/finance/reports/aging/aging-screen";
