export { AssistantChatRedirect as default } from "@/features/assistant/conversations/assistant-chat-redirect";
