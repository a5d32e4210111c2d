export { TerminalDetail as default } from "@/features/bank-terminals/terminal-detail-screen";
