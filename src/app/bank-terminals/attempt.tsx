export { TerminalAttemptScreen as default } from "@/features/bank-terminals/attempt/attempt-screen";
