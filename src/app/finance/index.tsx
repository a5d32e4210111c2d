export { FinanceHomeScreen as default } from "@/features/finance/home/finance-home-screen";
