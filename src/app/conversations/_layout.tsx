export { ConversationsLayout as default } from "@/features/inbox/conversations-layout";

/** A conversation that a notification opens has the list beneath it. */
export const unstable_settings = { initialRouteName: "index" };
