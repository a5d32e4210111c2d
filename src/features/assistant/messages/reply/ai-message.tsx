/*
 * Renders a finished reply by splitting its text into prose and embedded cards, and by taking
 * document cards from the tool results. From top to bottom come the trace of steps, the prose with
 * its attachments, a note if the reply was stopped, the documents and the record rows. The values
 * derived from the text, the tasks and the tool results are memoized on those props, so a new
 * callback alone does not parse them again.
 */
import { memo, useMemo } from "react";
import { Pressable, View } from "react-native";
import type { AssetPreview } from "@/domain/assistant/asset";
import { parseCardData } from "@/domain/assistant/card-blocks";
import type { ToolResultEntry } from "@/domain/assistant/card-data";
import { flattenCardRows } from "@/domain/assistant/card-rows";
import type { ChatTask } from "@/domain/assistant/chat-task";
import { chatDocumentsFromCardUtils } from "@/domain/assistant/documents";
import { selectImportantToolCards } from "@/domain/assistant/tool-cards";
import { useCanInspectToolCalls } from "@/records/account/api";
import { Text } from "@/ui/text";
import { MessageAssets } from "../assets/message-assets";
import { ChatDocumentCard } from "../cards/chat-document-card";
import { ReplyCards } from "../cards/reply-cards";
import { MessageMarkdown } from "../markdown/message-markdown";
import { AgentTrace } from "../trace/agent-trace";
import { AI_MESSAGE_LAYOUT } from "./ai-message-layout";
import { storedTasks } from "./stored-tasks";

type AIMessageProps = {
  text?: string;
  assets?: AssetPreview[];
  headerMessage?: string | null;
  tasks?: ChatTask[] | null;
  cardUtils?: ToolResultEntry[] | null;
  chatId?: string;
  stopped?: boolean;
  /** The answer ended early because of an error. */
  hasErrored?: boolean;
  onLongPress?: () => void;
  onExportPdf?: () => void;
};

/** A finished reply from the assistant. */
export const AIMessage = memo(function AIMessage({
  text = "",
  assets = [],
  headerMessage,
  tasks,
  cardUtils,
  chatId,
  stopped = false,
  hasErrored = false,
  onLongPress,
  onExportPdf,
}: AIMessageProps) {
  const written = useMemo(() => parseCardData(text), [text]);
  const steps = useMemo(() => storedTasks(tasks), [tasks]);
  const documents = useMemo(() => chatDocumentsFromCardUtils(cardUtils), [cardUtils]);
  // Cards written in the text win, and tool results are only the fallback, so the two sources are
  // not listed together. The check counts flattened rows rather than cards: cards that flatten to
  // no rows still let the tool results through.
  const rows = useMemo(() => {
    const inText = flattenCardRows(written.cards);
    return inText.length > 0 ? inText : flattenCardRows(toolCards(cardUtils));
  }, [written, cardUtils]);
  const isInspector = useCanInspectToolCalls();
  const hasFailed = hasErrored || steps.some(({ status }) => status === "FAILED");
  // A failure shows the trace to every user, even with no steps to list. A run without a failure
  // shows it only to users who may inspect tool calls, and only if there is a header or at least
  // one step.
  const hasTrace = hasFailed || (isInspector && Boolean(headerMessage || steps.length > 0));
  return (
    <View style={AI_MESSAGE_LAYOUT.container}>
      {hasTrace ? (
        <View style={AI_MESSAGE_LAYOUT.taskPanel}>
          <AgentTrace
            state={hasFailed ? "failed" : "done"}
            title={hasErrored ? "پاسخ کامل دریافت نشد" : headerMessage || "انجام شد"}
            tasks={steps}
            chatId={chatId}
          />
        </View>
      ) : null}
      {/* Not a single element for screen readers: they must reach the links and tables inside. */}
      <Pressable
        accessible={false}
        tabIndex={-1}
        delayLongPress={250}
        onLongPress={onLongPress}
        style={AI_MESSAGE_LAYOUT.content}
      >
        <MessageMarkdown onExportPdf={onExportPdf}>{written.text}</MessageMarkdown>
        {assets.length > 0 ? <MessageAssets assets={assets} /> : null}
      </Pressable>
      {stopped ? (
        <Text className="mt-1 text-[13px] leading-[20px] text-muted-foreground">متوقف شد</Text>
      ) : null}
      {documents.map((document) => (
        <ChatDocumentCard key={`${document.kind}:${document.id}`} document={document} />
      ))}
      <ReplyCards rows={rows} onExportPdf={onExportPdf} />
    </View>
  );
});

/**
 * Anything but an array, including null and undefined, gives no cards. Document entries are left
 * out because the message draws its documents separately from the same tool results.
 */
const toolCards = (cardUtils: unknown) =>
  Array.isArray(cardUtils)
    ? selectImportantToolCards(cardUtils.filter((entry) => entry?.cardType !== "document"))
    : [];
