import { memo } from "react";
import { useWindowDimensions, View } from "react-native";
import type { ParsedTable } from "@/domain/assistant/parsed-table";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { withImpact } from "@/ui/haptic";
import { inOrder } from "@/ui/in-order";
import { Text } from "@/ui/text";
import { figuresFromLeft } from "../figures-from-left";
import { PREVIEW_ROWS, previewCaption, previewLayout } from "./report-preview";
import { useReportSheet } from "./report-sheet";

/** Total space to the left and right of the table, up to the edges of the screen. */
const AROUND = 2 * (20 + 16);

type ChatReportCardProps = { table: ParsedTable; title: string; onExportPdf?: () => void };

/** Shows the beginning of a large table, with a button that opens the full table in a sheet. */
export const ChatReportCard = memo(function ChatReportCard({
  table,
  title,
  onExportPdf,
}: ChatReportCardProps) {
  // `onExportPdf` is set only for finished answers, so it also tells whether the answer is finished.
  const openWhole = useReportSheet(table, title, onExportPdf !== undefined);
  const columns = previewLayout(table, useWindowDimensions().width - AROUND);
  const drawRow = (cells: string[], textClass: string) =>
    inOrder(columns, ({ column, ...room }, place) => (
      <Text numberOfLines={1} className={cn("text-[13px]", place > 0 && "text-left", textClass)} style={room}>
        {figuresFromLeft(cells[column] ?? "") || "—"}
      </Text>
    ));
  return (
    <View className="my-2 w-full rounded-2xl border border-border bg-surface">
      <View className="px-4 pt-3.5 pb-2">
        <Text numberOfLines={2} className="font-bold text-[15px]">
          {title}
        </Text>
        <Text className="text-[12px] text-muted-foreground">{previewCaption(table)}</Text>
      </View>
      <View className="flex-row-reverse gap-3 px-4 py-2">
        {drawRow(table.headers, "text-[12px] text-muted-foreground")}
      </View>
      {inOrder(table.rows.slice(0, PREVIEW_ROWS), (row) => (
        <View className="mx-4 flex-row-reverse gap-3 border-separator border-t py-2.5">
          {drawRow(row, "")}
        </View>
      ))}
      <View className="flex-row-reverse gap-2 border-separator border-t p-3">
        <AppButton variant="action" label="نمایش بیشتر" className="flex-1" onPress={withImpact(openWhole)} />
        {onExportPdf ? (
          <AppButton
            variant="outline"
            label="PDF"
            accessibilityLabel="خروجی PDF"
            onPress={withImpact(onExportPdf)}
          />
        ) : null}
      </View>
    </View>
  );
});
