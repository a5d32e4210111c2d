/*
 * Cuts a reply into an ordered list of segments that can be rendered one by one. Each step builds
 * on the one before: the lines are first split into text and tables, then the cells lose their
 * marks, and last the large tables become reports. Only that last step changes a text segment,
 * when it moves a title out of it.
 */
import type { ParsedTable } from "@/domain/assistant/parsed-table";
import { isFence, readPipeTable } from "../tables/pipe-table";
import { isLargeTable } from "../tables/report-preview";
import { plainWords } from "./parse-inlines";

type TextSegment = { type: "text"; content: string };
type TableSegment = { type: "table"; table: ParsedTable };
type ReportSegment = { type: "report"; table: ParsedTable; title: string };
export type ReplySegment = TextSegment | TableSegment | ReportSegment;

const LONGEST_TITLE = 60;
/**
 * Accepts a heading, a line that is bold throughout, or a line that ends in a colon, normal or
 * full-width.
 */
const TITLE_LINE = /^(?:#{1,6}\s.*|\*\*.+\*\*\s*[:：]?|.*[:：])$/;

export const stripTableTags = (text: string) => text.replace(/<\/?TableData>/gi, "");

/** Splits a reply into its tables and the text around them. */
export function parseMarkdownTables(text: string | null | undefined): (TextSegment | TableSegment)[] {
  const lines = stripTableTags(text ?? "").split("\n");
  const segments: (TextSegment | TableSegment)[] = [];
  let pending: string[] = [];
  // Toggled at each fence, so pipes inside a code block stay text.
  let isCode = false;
  let tables = 0;
  const flush = () => {
    const content = pending.join("\n");
    // Blank lines between two tables make no segment of their own.
    if (content.trim()) segments.push({ type: "text", content });
    pending = [];
  };
  let place = 0;
  while (place < lines.length) {
    if (isFence(lines[place])) isCode = !isCode;
    const table = isCode ? null : readPipeTable(lines, place);
    // One column, or headers without rows, does not count as a table, and the line is kept as
    // text.
    if (table && table.headers.length >= 2 && table.rows.length > 0) {
      flush();
      const { headers, rows, end } = table;
      // The key counts tables only, so text added after a table does not change its key.
      segments.push({ type: "table", table: { key: `markdown-table-${tables}`, headers, rows } });
      tables += 1;
      place = end;
    } else {
      pending.push(lines[place]);
      place += 1;
    }
  }
  flush();
  return segments;
}

/** Like `parseMarkdownTables`, but with the markdown marks removed from the cells. */
export const readTables = (text: string): (TextSegment | TableSegment)[] =>
  parseMarkdownTables(text).map((segment) =>
    segment.type === "table" ? { type: "table", table: withPlainCells(segment.table) } : segment,
  );

const withPlainCells = ({ key, headers, rows }: ParsedTable): ParsedTable => ({
  key,
  headers: headers.map(plainWords),
  rows: rows.map((row) => row.map(plainWords)),
});

/** Like `readTables`, but large tables become reports. A title-like line above a report becomes its title. */
export function parseReply(text: string): ReplySegment[] {
  const segments: ReplySegment[] = [];
  for (const segment of readTables(text)) {
    if (segment.type === "text" || !isLargeTable(segment.table)) {
      segments.push(segment);
      continue;
    }
    // Only the segment directly above counts. A report that follows another table gets the default
    // title.
    const above = segments.at(-1);
    const titled = above?.type === "text" ? takeTitle(above.content) : null;
    if (titled) segments[segments.length - 1] = { type: "text", content: titled.rest };
    segments.push({ type: "report", table: segment.table, title: titled?.title ?? "گزارش" });
  }
  return segments;
}

/**
 * "## Sales:" gives the title "Sales". If nothing is left after the marks are removed, or more
 * than 60 characters are, the result is null and the line stays in the text.
 */
function takeTitle(content: string): { title: string; rest: string } | null {
  const lines = content.trimEnd().split("\n");
  const line = lines.pop()?.trim() ?? "";
  if (!TITLE_LINE.test(line)) return null;
  const title = line
    .replace(/^#{1,6}\s+/, "")
    .replace(/[*:：]/g, "")
    .trim();
  return title && title.length <= LONGEST_TITLE ? { title, rest: lines.join("\n") } : null;
}
