/*
 * Draws a table in right-to-left columns that are fitted to the measured width. Rows pass through
 * squareTable, then sortRows, and are cut into pages last, so a sort orders the whole table and
 * not just the visible page. Sort, wanted page, width and scroll position are local state. If the
 * columns stay wider than the view, they scroll sideways, and a fade on the left hints at the
 * rest.
 */
import { LinearGradient } from "expo-linear-gradient";
import { memo, useMemo, useState } from "react";
import { useWindowDimensions, View } from "react-native";
import type { ParsedTable } from "@/domain/assistant/parsed-table";
import { inOrder } from "@/ui/in-order";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { figuresFromLeft } from "../figures-from-left";
import { ChatHorizontalScroll } from "./chat-horizontal-scroll";
import { RecordButtons } from "./record-buttons";
import { SortButton } from "./sort-button";
import { TablePages } from "./table-pages";
import {
  columnWidth,
  fitColumns,
  leastColumnWidth,
  nextSort,
  recordColumns,
  recordOfRow,
  sortRows,
  squareTable,
  type TableSort,
} from "./table-rows";

/**
 * Holds the two record buttons exactly: 2 × 40 points, less 12 for the negative margin around
 * them, plus 24 of cell padding, is 92.
 */
const ACTIONS_WIDTH = 92;
/** Total space to the left and right of the columns, up to the edges of the screen. */
const AROUND = 2 * (20 + 1);
/**
 * Lies on the left edge because columns run from right to left, so the hidden ones are there.
 */
const MORE = { position: "absolute", top: 0, bottom: 0, left: 0, width: 32 } as const;

type MarkdownTableProps = { table: ParsedTable; pageSize?: number };

/** A sortable table, divided into pages, with buttons to open the records that its rows identify. */
export const MarkdownTable = memo(function MarkdownTable({ table, pageSize = 15 }: MarkdownTableProps) {
  const [sort, setSort] = useState<TableSort | null>(null);
  // May point past the end if the table gets fewer rows; the page that is drawn is limited to the
  // last one below.
  const [wantedPage, setPage] = useState(0);
  const square = useMemo(() => squareTable(table), [table]);
  const rows = useMemo(() => sortRows(square.rows, sort), [square, sort]);
  const records = recordColumns(square);
  // The widths depend on this boolean instead of on the records value, which is computed again on
  // each render.
  const hasActions = records !== null;
  const { colors } = useTheme();
  const window = useWindowDimensions();
  // An estimate for the first render, replaced by the measured width on layout. In a window of 400
  // points it is 400 − 42 = 358.
  const [width, setWidth] = useState(window.width - AROUND);
  // Scrolling starts at the right end, so the far end is at offset 0, and anything below 4 points
  // counts as reached.
  const [isAtEnd, setIsAtEnd] = useState(false);
  // Each column wants at least its least width, which takes the user's font scale into account.
  // The actions column has the same value in both lists, so its wanted width is also its least.
  const widths = useMemo(() => {
    const least = square.headers.map((_, column) => leastColumnWidth(square, column, window.fontScale));
    const wanted = least.map((needed, column) => Math.max(needed, columnWidth(square, column)));
    const actions = hasActions ? [ACTIONS_WIDTH] : [];
    return fitColumns([...wanted, ...actions], [...least, ...actions], width);
  }, [square, hasActions, window.fontScale, width]);
  // One point of tolerance keeps rounding in the widths from showing the fade on a table that
  // fits.
  const isWider = widths.reduce((sum, column) => sum + column, 0) > width + 1;
  // Pages count from 0: 31 rows at 15 per page give a last page of 2, which holds row 31 alone.
  // The lower limit of 0 covers a table without rows.
  const lastPage = Math.max(0, Math.ceil(rows.length / pageSize) - 1);
  const page = Math.min(wantedPage, lastPage);
  const shown = rows.slice(page * pageSize, (page + 1) * pageSize);
  // Must stay below the hooks, since React needs the same hooks to run on every render.
  if (square.headers.length === 0 || rows.length === 0) return null;

  // A new order puts other rows on each page, so reading starts again at the first.
  const sortBy = (column: number) => {
    setSort(nextSort(sort, column));
    setPage(0);
  };
  return (
    <View
      className="my-2 w-full overflow-hidden rounded-xl border border-border"
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width - 2)}
    >
      <ChatHorizontalScroll
        rtlStartKey={`${table.key}-${page}`}
        onScroll={({ nativeEvent }) => setIsAtEnd(nativeEvent.contentOffset.x < 4)}
      >
        <View className="grow">
          <View className="flex-row-reverse bg-surface">
            {inOrder(square.headers, (title, column) => (
              <View
                className="flex-row-reverse items-center gap-1.5 px-3 py-2"
                style={{ width: widths[column] }}
              >
                <Text numberOfLines={3} className="shrink font-medium text-[13px]">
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
                  <Text numberOfLines={4} className="text-[13px]">
                    {figuresFromLeft(cell) || "—"}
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
      {isWider && !isAtEnd ? (
        <LinearGradient
          pointerEvents="none"
          colors={[colors.background, `${colors.background}00`]}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 0 }}
          style={MORE}
        />
      ) : null}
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
