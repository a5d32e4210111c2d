export { ExpenseScreen as default } from "@/features/finance/expenses/detail/expense-screen";
