import { Redirect, useLocalSearchParams } from "expo-router";

/** Chats have a screen of their own outside the tab. */
export function AssistantChatRedirect() {
  const params = useLocalSearchParams<{ chatId: string }>();
  return <Redirect href={{ pathname: "/chat/[chatId]", params }} />;
}
