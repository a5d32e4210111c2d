export { JournalScreen as default } from "@/features/finance/accounting/journal/journal-screen";
