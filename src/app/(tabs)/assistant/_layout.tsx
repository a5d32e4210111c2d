import { AssistantLayout } from "@/features/assistant/conversations/assistant-layout";

/** If the app starts at another screen of this tab, "index" is put under it in the stack, so that Back leads there. */
export const unstable_settings = { initialRouteName: "index" };

export default AssistantLayout;
