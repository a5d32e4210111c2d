export { ConversationsLayout as default } from "@/features/inbox/conversations-layout";

/** If the app starts at a conversation's URL, the list is put under it in the stack, so that Back leads there. */
export const unstable_settings = { initialRouteName: "index" };
