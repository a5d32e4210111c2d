/*
 * Renders a reply in progress from its partial text, tool results and run state, with the trace at
 * the bottom.
 */
import { useMemo } from "react";
import { View } from "react-native";
import { flattenCardRows } from "@/domain/assistant/card-rows";
import { selectImportantToolCards } from "@/domain/assistant/tool-cards";
import { StreamedCards } from "../cards/reply-cards";
import { MessageMarkdown } from "../markdown/message-markdown";
import { AgentTrace } from "../trace/agent-trace";
import { AI_MESSAGE_LAYOUT } from "./ai-message-layout";
import { cleanPartialText, type LiveRun, liveTrace } from "./live-run";

type StreamingMessageProps = LiveRun & { partialText: string; toolResults: readonly unknown[] };

/** The reply that is being written, with its records and the steps of the assistant's work. */
export function StreamingMessage({ partialText, toolResults, ...run }: StreamingMessageProps) {
  const text = useMemo(() => cleanPartialText(partialText), [partialText]);
  const rows = useMemo(() => flattenCardRows(selectImportantToolCards(toolResults)), [toolResults]);
  // Uses the cleaned text, so a reply that so far holds only a complete block, such as
  // "<CardUtils>[]</CardUtils>", counts as having no text and can keep its running trace.
  const trace = liveTrace(run, text !== "");
  // Without this return, the container's padding would leave an empty gap in the list.
  if (!text && !trace && rows.length === 0) return null;
  return (
    <View style={AI_MESSAGE_LAYOUT.container}>
      {text ? (
        <View style={AI_MESSAGE_LAYOUT.content}>
          <MessageMarkdown>{text}</MessageMarkdown>
        </View>
      ) : null}
      <StreamedCards rows={rows} />
      {trace ? <AgentTrace {...trace} tasks={run.plannedTasks ?? []} /> : null}
    </View>
  );
}
