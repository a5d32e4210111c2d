export { TerminalRefundScreen as default } from "@/features/bank-terminals/refund/refund-screen";
