export { BalanceSheetScreen as default } from "@/features/finance/reports/balance-sheet/balance-sheet-screen";
