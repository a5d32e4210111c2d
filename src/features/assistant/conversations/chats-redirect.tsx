import { Redirect } from "expo-router";

/** Conversations are listed in the assistant's tab. */
export const ChatsRedirect = () => <Redirect href="/(tabs)/assistant" />;
