export { ChatHistoryPage as default } from "@/features/assistant/conversations/history-page";
