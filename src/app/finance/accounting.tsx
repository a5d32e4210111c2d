export { AccountingHubScreen as default } from "@/features/finance/accounting/hub/accounting-hub-screen";
