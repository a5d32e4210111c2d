import { useFocusEffect } from "expo-router";
import { createContext, type ReactNode, useCallback, useContext, useEffect, useId, useState } from "react";
import type { ParsedTable } from "@/domain/assistant/parsed-table";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { MarkdownTable } from "./markdown-table";

type Report = { from: string; table: ParsedTable; title: string };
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

/** Opens the table, which goes on growing while its answer is being written. */
export function useReportSheet(table: ParsedTable, title: string): () => void {
  const from = useId();
  const changeReport = useContext(ReportContext);
  useEffect(() => {
    changeReport((open) => (open?.from === from ? { from, table, title } : open));
  }, [changeReport, from, table, title]);
  return () => changeReport(() => ({ from, table, title }));
}
