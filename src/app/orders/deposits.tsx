export { DepositsScreen as default } from "@/features/orders/deposits/deposits-screen";
