import { Redirect, useLocalSearchParams } from "expo-router";

/** Redirects to the chat's screen, which is outside the assistant's tab. */
export function AssistantChatRedirect() {
  const params = useLocalSearchParams<{ chatId: string }>();
  return <Redirect href={{ pathname: "/chat/[chatId]", params }} />;
}
