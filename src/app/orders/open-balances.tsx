export { OpenBalancesScreen as default } from "@/features/orders/balances/open-balances-screen";
