import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import Check from "lucide-react-native/icons/check";
import type { ComponentProps, ReactElement, ReactNode } from "react";
import { ActivityIndicator } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { loadMore, type Pages } from "@/core/load-more";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { MoreRows } from "@/ui/list/more-rows";
import { useTheme } from "@/ui/theme/use-theme";
import { FinanceSheet } from "./finance-sheet";
import { FinanceListRow } from "./list-row";
import { FinanceQueryState } from "./query-state";

/** Props shared by the picker sheets of the finance screens. */
export type PickerSheetProps<Row> = {
  isOpen: boolean;
  onClose: () => void;
  title?: string;
  selectedId?: string | null;
  onSelect: (row: Row) => void;
};

type PickerFrameProps<Row> = Omit<PickerSheetProps<Row>, "selectedId"> & {
  title: string;
  /**
   * Renders the content, which unmounts when the sheet closes. So each search starts empty, and nothing is requested
   * while the sheet is closed.
   */
  children: (pick: (row: Row) => void) => ReactNode;
};

/** A sheet that closes when the user picks a row. The caller stores the choice. */
export function PickerFrame<Row>({ onSelect, children, ...sheet }: PickerFrameProps<Row>) {
  const pick = (row: Row) => {
    haptic.selection();
    onSelect(row);
    sheet.onClose();
  };
  return <FinanceSheet {...sheet}>{children(pick)}</FinanceSheet>;
}

type PickerListProps<Row> = {
  query: { error: unknown; refetch: () => unknown; isRefetching: boolean };
  rows: readonly Row[];
  keyOf: (row: Row) => string;
  renderRow: (row: Row, separator: boolean) => ReactElement;
  isLoading: boolean;
  empty: ReactNode;
  /** Set if the list loads page by page. */
  paging?: Pages;
};

/** The rows of a picker sheet, or its loading, error or empty state. */
export function PickerList<Row>(props: PickerListProps<Row>) {
  const { query, rows, keyOf, renderRow, isLoading, empty, paging } = props;
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  return (
    <FinanceQueryState
      query={{ ...query, isPending: isLoading && !query.error }}
      hasData={rows.length > 0}
      loading={<ActivityIndicator color={colors.accent} className="py-10" />}
      empty={empty}
    >
      <BottomSheetFlatList
        data={rows}
        keyExtractor={keyOf}
        renderItem={({ item, index }) => renderRow(item, index < rows.length - 1)}
        ListFooterComponent={paging ? <MoreRows pages={paging} /> : null}
        onEndReachedThreshold={0.5}
        onEndReached={() => paging && loadMore(paging)}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingHorizontal: 12, paddingBottom: bottom + 16 }}
      />
    </FinanceQueryState>
  );
}

type PickerRowProps = ComponentProps<typeof FinanceListRow> & { isSelected: boolean };

/** A row to pick; the selected one has a tick. */
export function PickerRow({ isSelected, accessibilityLabel, ...row }: PickerRowProps) {
  const { colors } = useTheme();
  const label = accessibilityLabel ?? row.title;
  return (
    <FinanceListRow
      {...row}
      trailing={isSelected ? <Icon as={Check} color="accentSoftForeground" /> : undefined}
      showChevron={false}
      accessibilityLabel={isSelected ? `${label}، انتخاب‌شده` : label}
      style={[isSelected && { backgroundColor: colors.accentSoft }, row.disabled && { opacity: 0.5 }]}
    />
  );
}
