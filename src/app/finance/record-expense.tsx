export { RecordExpenseScreen as default } from "@/features/finance/expenses/record-expense-screen";
