export { ProfitLossScreen as default } from "@/features/finance/reports/profit-loss/profit-loss-screen";
