export { InstallmentPlanScreen as default } from "@/features/orders/instalments/installment-plan-screen";
