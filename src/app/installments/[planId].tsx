export { InstallmentPlanScreen as default } from "@/features/orders/installments/installment-plan-screen";
