import { AssistantLayout } from "@/features/assistant/conversations/assistant-layout";

/** If the app starts at the URL of another screen in this tab, "index" is below that screen. */
export const unstable_settings = { initialRouteName: "index" };

export default AssistantLayout;
