/*
 * Hands the chat stack a route gate that is built once, outside rendering.
 */
import { ChatStack } from "@/features/assistant/chat/chat-stack";
import { routeGate } from "@/shell/route-gate";

const gate = routeGate("chat");

export default function ChatLayout() {
  return <ChatStack screenLayout={gate} />;
}
