export { ChatsRedirect as default } from "@/features/assistant/conversations/chats-redirect";
