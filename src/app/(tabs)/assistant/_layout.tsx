import { AssistantLayout } from "@/features/assistant/conversations/assistant-layout";

/** "index" lies below whatever screen the tab is opened at. */
export const unstable_settings = { initialRouteName: "index" };

export default AssistantLayout;
