export { Chat as default } from "@/features/assistant/chat/chat-screen";
