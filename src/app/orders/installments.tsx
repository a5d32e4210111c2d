export { PendingInstallmentsScreen as default } from "@/features/orders/installments/pending-installments-screen";
