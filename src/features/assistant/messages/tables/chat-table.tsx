import type { ParsedTable } from "@/domain/assistant/parsed-table";
import { ChatReportCard } from "./chat-report-card";
import { MarkdownTable } from "./markdown-table";
import { isLargeTable } from "./report-preview";

type ChatTableProps = { table: ParsedTable; title: string; onExportPdf?: () => void };

/** Shows a small table in full, and a large one as a report card. */
export const ChatTable = ({ table, title, onExportPdf }: ChatTableProps) =>
  isLargeTable(table) ? (
    <ChatReportCard table={table} title={title} onExportPdf={onExportPdf} />
  ) : (
    <MarkdownTable table={table} />
  );
