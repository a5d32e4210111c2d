export { SetupChatScreen as default } from "@/features/shop-start/setup-chat-screen";
