import { useFocusEffect } from "expo-router";
import { createContext, type ReactNode, useCallback, useContext, useEffect, useState } from "react";
import type { ParsedTable } from "@/domain/assistant/parsed-table";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { MarkdownTable } from "./markdown-table";

type Report = { table: ParsedTable; title: string; isFinished: boolean };
type ChangeReport = (change: (open: Report | null) => Report | null) => void;

const ReportContext = createContext<ChangeReport>(() => {});

/**
 * Wraps the message list, and shows a large table in full in a sheet. The sheet is not part of the card that opens it,
 * because that card unmounts when its answer is finished.
 */
export function ReportSheet({ children }: { children: ReactNode }) {
  const [report, setReport] = useState<Report | null>(null);
  const close = useCallback(() => setReport(null), []);
  // Close the sheet on blur, because its rows open other screens, which the sheet would cover.
  useFocusEffect(useCallback(() => close, [close]));
  return (
    <ReportContext value={setReport}>
      {children}
      <AppSheet title={report?.title} isOpen={report !== null} onClose={close}>
        {report ? <MarkdownTable table={report.table} pageSize={report.table.rows.length} /> : null}
      </AppSheet>
    </ReportContext>
  );
}

/** Whether a report is a later state of the open one, and not another report with the same title. */
function isLaterStateOf(open: Report, { table, title }: Report): boolean {
  if (open.isFinished) return false;
  // Do not compare the last row: it may have been incomplete.
  const known = open.table.rows.length - 1;
  const beginning = (name: string, { headers, rows }: ParsedTable) =>
    JSON.stringify([name, headers, rows.slice(0, known)]);
  return table.rows.length > known && beginning(title, table) === beginning(open.title, open.table);
}

/** Returns a function that opens the table in the sheet. An open table grows while its answer is being written. */
export function useReportSheet(table: ParsedTable, title: string, isFinished: boolean): () => void {
  const changeReport = useContext(ReportContext);
  useEffect(() => {
    const report = { table, title, isFinished };
    changeReport((open) => (open && isLaterStateOf(open, report) ? report : open));
  }, [changeReport, table, title, isFinished]);
  return () => changeReport(() => ({ table, title, isFinished }));
}
