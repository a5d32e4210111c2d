import { memo, useMemo, useState } from "react";
import { View } from "react-native";
import type { ParsedTable } from "@/domain/assistant/parsed-table";
import { inOrder } from "@/ui/in-order";
import { Text } from "@/ui/text";
import { ChatHorizontalScroll } from "./chat-horizontal-scroll";
import { RecordButtons } from "./record-buttons";
import { SortButton } from "./sort-button";
import { TablePages } from "./table-pages";
import {
  columnWidth,
  nextSort,
  recordColumns,
  recordOfRow,
  sortRows,
  squareTable,
  type TableSort,
} from "./table-rows";

const ACTIONS_WIDTH = 92;

type MarkdownTableProps = { table: ParsedTable; pageSize?: number };

/** A table in a message: sortable, in pages, and with ways to the records that its rows name. */
export const MarkdownTable = memo(function MarkdownTable({ table, pageSize = 15 }: MarkdownTableProps) {
  const [sort, setSort] = useState<TableSort | null>(null);
  const [wantedPage, setPage] = useState(0);
  const square = useMemo(() => squareTable(table), [table]);
  const widths = useMemo(() => square.headers.map((_, column) => columnWidth(square, column)), [square]);
  const rows = useMemo(() => sortRows(square.rows, sort), [square, sort]);
  const records = recordColumns(square);
  const lastPage = Math.max(0, Math.ceil(rows.length / pageSize) - 1);
  const page = Math.min(wantedPage, lastPage);
  const shown = rows.slice(page * pageSize, (page + 1) * pageSize);
  if (square.headers.length === 0 || rows.length === 0) return null;

  const sortBy = (column: number) => {
    setSort(nextSort(sort, column));
    setPage(0);
  };
  return (
    <View className="my-2 w-full overflow-hidden rounded-xl border border-border">
      <ChatHorizontalScroll rtlStartKey={`${table.key}-${page}`}>
        <View className="grow">
          <View className="flex-row-reverse bg-surface">
            {inOrder(square.headers, (title, column) => (
              <View
                className="flex-row-reverse items-center gap-1.5 px-3 py-2"
                style={{ width: widths[column] }}
              >
                <Text numberOfLines={2} className="shrink font-medium text-[13px]">
                  {title || "—"}
                </Text>
                <SortButton
                  title={title}
                  direction={sort?.column === column ? sort.direction : null}
                  onPress={() => sortBy(column)}
                />
              </View>
            ))}
            {records ? (
              <View className="justify-center px-3 py-2" style={{ width: ACTIONS_WIDTH }}>
                <Text className="font-medium text-[13px]">عملیات</Text>
              </View>
            ) : null}
          </View>
          {inOrder(shown, (row) => (
            <View className="flex-row-reverse border-border border-t">
              {inOrder(row, (cell, column) => (
                <View className="justify-center px-3 py-2.5" style={{ width: widths[column] }}>
                  <Text numberOfLines={2} className="text-[13px]">
                    {cell || "—"}
                  </Text>
                </View>
              ))}
              {records ? (
                <View className="justify-center px-3" style={{ width: ACTIONS_WIDTH }}>
                  <RecordButtons record={recordOfRow(row, records)} />
                </View>
              ) : null}
            </View>
          ))}
        </View>
      </ChatHorizontalScroll>
      {lastPage > 0 ? (
        <TablePages
          from={page * pageSize + 1}
          to={page * pageSize + shown.length}
          total={rows.length}
          onMove={(step) => setPage(page + step)}
        />
      ) : null}
    </View>
  );
});
