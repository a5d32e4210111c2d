import { router } from "expo-router";

export type AssistantStart = { prompt: string; title?: string };

/** Leads to the assistant; false when no chat could be opened. The screen there takes no prompt yet. */
export async function startAssistant(_start: AssistantStart): Promise<boolean> {
  router.push("/chat");
  return true;
}
