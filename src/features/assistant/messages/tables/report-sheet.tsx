import { useFocusEffect } from "expo-router";
import { createContext, type ReactNode, useCallback, useContext, useEffect, useState } from "react";
import type { ParsedTable } from "@/domain/assistant/parsed-table";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { MarkdownTable } from "./markdown-table";

type Report = { table: ParsedTable; title: string; isFinished: boolean };
type ChangeReport = (change: (open: Report | null) => Report | null) => void;

const ReportContext = createContext<ChangeReport>(() => {});

/** The whole of a large table. It belongs to the conversation: the card that opened it goes when its answer is finished. */
export function ReportSheet({ children }: { children: ReactNode }) {
  const [report, setReport] = useState<Report | null>(null);
  const close = useCallback(() => setReport(null), []);
  // The rows lead to other screens, over which the sheet would lie.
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

/** Whether a report is the open one, written further, and not another one of the same name. */
function goesOn(open: Report, { table, title }: Report): boolean {
  if (open.isFinished) return false;
  // The last row may be half written.
  const known = open.table.rows.length - 1;
  const beginning = (name: string, { headers, rows }: ParsedTable) =>
    JSON.stringify([name, headers, rows.slice(0, known)]);
  return table.rows.length > known && beginning(title, table) === beginning(open.title, open.table);
}

/** Opens the table, which goes on growing while its answer is being written. */
export function useReportSheet(table: ParsedTable, title: string, isFinished: boolean): () => void {
  const changeReport = useContext(ReportContext);
  useEffect(() => {
    const report = { table, title, isFinished };
    changeReport((open) => (open && goesOn(open, report) ? report : open));
  }, [changeReport, table, title, isFinished]);
  return () => changeReport(() => ({ table, title, isFinished }));
}
