export { AccountsScreen as default } from "@/features/finance/treasury/accounts/accounts-screen";
