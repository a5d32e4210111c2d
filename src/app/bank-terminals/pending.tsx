export { PendingTerminals as default } from "@/features/bank-terminals/pending/pending-screen";
