export { TerminalsScreen as default } from "@/features/bank-terminals/terminals-screen";
