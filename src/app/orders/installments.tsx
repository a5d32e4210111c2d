export { PendingInstallmentsScreen as default } from "@/features/orders/instalments/pending-installments-screen";
