/*
 * Splits an assistant's reply into text, tables and reports, and draws each with its own component
 * in the order of the reply. A reply without a report skips this and goes whole to `MarkdownText`,
 * which finds the smaller tables itself.
 */
import { View } from "react-native";
import { inOrder } from "@/ui/in-order";
import { ChatReportCard } from "../tables/chat-report-card";
import { MarkdownTable } from "../tables/markdown-table";
import { MarkdownText } from "./markdown-text";
import { parseReply } from "./reply-segments";
import { useParsed } from "./use-parsed";

type MessageMarkdownProps = { children: string; onExportPdf?: () => void };

/** Renders the text of an assistant's reply, with its large tables as report cards. */
export function MessageMarkdown({ children, onExportPdf }: MessageMarkdownProps) {
  const segments = useParsed(parseReply, children);
  if (!segments.some(({ type }) => type === "report")) {
    return <MarkdownText plainTextFastPath={false}>{children}</MarkdownText>;
  }
  return (
    <View>
      {inOrder(segments, (segment) => {
        if (segment.type === "text") {
          // The length limit of `MarkdownText` applies to each segment here, not to the whole
          // reply. An empty segment, left when a title was taken out, draws nothing.
          return <MarkdownText plainTextFastPath={false}>{segment.content}</MarkdownText>;
        }
        const { table } = segment;
        if (segment.type === "table") return <MarkdownTable key={table.key} table={table} />;
        return (
          <ChatReportCard key={table.key} table={table} title={segment.title} onExportPdf={onExportPdf} />
        );
      })}
    </View>
  );
}
