export { GlAccountScreen as default } from "@/features/finance/accounting/ledger/ledger-screen";
