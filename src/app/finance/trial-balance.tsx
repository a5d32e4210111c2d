export { TrialBalanceScreen as default } from "@/features/finance/accounting/trial-balance/trial-balance-screen";
