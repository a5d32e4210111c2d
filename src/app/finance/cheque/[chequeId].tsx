export { ChequeScreen as default } from "@/features/finance/treasury/cheques/cheque-screen";
