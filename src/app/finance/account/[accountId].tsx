export { AccountLedgerScreen as default } from "@/features/finance/treasury/accounts/account-ledger-screen";
