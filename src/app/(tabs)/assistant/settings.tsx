export { ChatSettings as default } from "@/features/assistant/conversations/chat-settings";
