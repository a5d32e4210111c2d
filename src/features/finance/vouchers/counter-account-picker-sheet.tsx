/*
 * Shows a searchable sheet of the chart accounts that can stand opposite a voucher without a
 * party. The tree from useChartTree is flattened by counterAccountOptions and then filtered in
 * memory against the typed text, so the search text is not part of the query. A tapped row hands
 * its whole option to the pick callback that PickerFrame supplies.
 */
import BookOpen from "lucide-react-native/icons/book-open";
import { useMemo, useState } from "react";
import { View } from "react-native";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { matches } from "@/domain/text/search";
import { SheetSearch } from "@/ui/sheet/sheet-search";
import { useChartTree } from "../accounting/chart/api";
import { PickerFrame, PickerList, PickerRow, type PickerSheetProps } from "../kit/picker";
import { FinanceEmpty } from "../kit/state-panels";
import { type CounterAccountOption, counterAccountOptions } from "./counter-account-options";

/** Lets the user pick the account against which a voucher without a party is booked. */
export function CounterAccountPickerSheet(props: PickerSheetProps<CounterAccountOption>) {
  // The list needs selectedId to mark a row, so it is taken out here, and what remains in sheet
  // goes to the frame.
  const { title = "حساب مقابل", selectedId, ...sheet } = props;
  return (
    <PickerFrame {...sheet} title={title}>
      {(pick) => <CounterAccounts selectedId={selectedId} onSelect={pick} />}
    </PickerFrame>
  );
}

type CounterAccountsProps = Pick<PickerSheetProps<CounterAccountOption>, "selectedId" | "onSelect">;

function CounterAccounts({ selectedId, onSelect }: CounterAccountsProps) {
  const [text, setText] = useState("");
  const chart = useChartTree();
  // Memoized on the loaded tree, so that a key press, which re-renders this component, does not
  // walk the chart again. The list is kept unfiltered because its length tells whether accounts
  // were loaded: with 40 options and a search that matches none, the rows are empty but the length
  // is still 40. Before the tree arrives, the fallback gives an empty list.
  const options = useMemo(() => counterAccountOptions(chart.data?.roots ?? []), [chart.data]);
  return (
    <View className="flex-1">
      <SheetSearch
        value={text}
        onChange={setText}
        placeholder="جستجوی کد یا نام حساب"
        accessibilityLabel="جستجوی حساب"
      />
      <PickerList
        // Once accounts are loaded, an empty list means that the search found none, so a refetch error is ignored.
        query={options.length > 0 ? { ...chart, error: null } : chart}
        rows={options.filter(({ code, name }) => matches(text, code, name))}
        keyOf={({ id }) => id}
        renderRow={(account, separator) => (
          <PickerRow
            title={account.name}
            subtitle={[toPersianNumber(account.code), account.parentName].filter(Boolean).join(" · ")}
            leadingIcon={BookOpen}
            isSelected={account.id === selectedId}
            separator={separator}
            onPress={() => onSelect(account)}
          />
        )}
        isLoading={chart.isPending}
        empty={
          text.trim() ? (
            <FinanceEmpty
              icon={BookOpen}
              title="حسابی با این نام نیست"
              description="بخشی از کد یا نام حساب را بنویسید."
            />
          ) : (
            <FinanceEmpty
              icon={BookOpen}
              title="حساب معینی برای انتخاب نیست"
              description="حساب‌های معین را از پنل مدیریت فروشگاه تعریف کنید."
            />
          )
        }
      />
    </View>
  );
}
