export { JournalEntryScreen as default } from "@/features/finance/accounting/journal/entry/entry-screen";
