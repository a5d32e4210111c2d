export { ConversationsLayout as default } from "@/features/inbox/conversations-layout";

/** If the app starts at the URL of a conversation, the list of conversations is below it. */
export const unstable_settings = { initialRouteName: "index" };
