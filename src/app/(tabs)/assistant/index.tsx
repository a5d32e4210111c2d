export { AssistantPage as default } from "@/features/assistant/conversations/assistant-page";
