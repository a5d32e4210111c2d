/*
 * Lists the expense accounts for a search text and reports the one picked. `ExpenseAccounts` sends
 * the debounced text to the query and lets `expenseAccountRows` order and badge the result. A
 * pressed row goes to the frame's `pick`, and the frame is given `select`, which notes the account
 * as recent before telling the parent.
 */
import Clock from "lucide-react-native/icons/clock";
import Receipt from "lucide-react-native/icons/receipt";
import Sparkles from "lucide-react-native/icons/sparkles";
import { useMemo, useState } from "react";
import { View } from "react-native";
import { SheetSearch } from "@/ui/sheet/sheet-search";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { PickerFrame, PickerList, PickerRow, type PickerSheetProps } from "../kit/picker";
import { FinanceEmpty } from "../kit/state-panels";
import { type ExpenseAccount, type ExpenseSuggestion, useExpenseAccounts } from "./api";
import { expenseAccountRows, rememberExpenseAccount } from "./expense-account-rows";

type ExpenseAccountPickerSheetProps = PickerSheetProps<ExpenseAccount> & {
  /**
   * Matched by id against the loaded accounts when there is no search. If its account is not among
   * them, it adds no row.
   */
  suggestion?: ExpenseSuggestion | null;
};

/** Lets the user pick the account that says what an expense was for. */
export function ExpenseAccountPickerSheet(props: ExpenseAccountPickerSheetProps) {
  const { title = "نوع هزینه", selectedId, suggestion, onSelect, ...sheet } = props;
  const select = (account: ExpenseAccount) => {
    rememberExpenseAccount(account.id);
    onSelect(account);
  };
  return (
    <PickerFrame {...sheet} title={title} onSelect={select}>
      {(pick) => <ExpenseAccounts selectedId={selectedId} suggestion={suggestion} onSelect={pick} />}
    </PickerFrame>
  );
}

/**
 * The keys must match the `badge` values of `ExpenseAccountRow`, as they are used to look up the
 * icon and label.
 */
const BADGE = {
  suggested: { icon: Sparkles, label: "پیشنهاد" },
  recent: { icon: Clock, label: "اخیر" },
};

type ExpenseAccountsProps = Pick<ExpenseAccountPickerSheetProps, "selectedId" | "suggestion" | "onSelect">;

function ExpenseAccounts({ selectedId, suggestion, onSelect }: ExpenseAccountsProps) {
  const [text, setText] = useState("");
  const typed = text.trim();
  const search = useDebouncedValue(typed);
  // The query keeps the previous rows while a new search loads, which makes `isPending` false.
  // That is why `isLoading` below also looks at `isFetching`, and at whether `typed` is still
  // ahead of `search`. Otherwise old results could pass for the answer to the new text.
  const query = useExpenseAccounts(search);
  // The recent ids are also read here but live in a module variable, whose changes cause no
  // render. Picking an account therefore does not reorder the open list; the new order comes with
  // the next change of a dependency or the next mount.
  const rows = useMemo(
    () => expenseAccountRows(query.data ?? [], search, suggestion),
    [query.data, search, suggestion],
  );
  return (
    <View className="flex-1">
      <SheetSearch
        value={text}
        onChange={setText}
        placeholder="جستجوی نوع هزینه"
        accessibilityLabel="جستجوی نوع هزینه"
      />
      <PickerList
        query={query}
        rows={rows}
        keyOf={({ account }) => account.id}
        renderRow={({ account, badge }, separator) => {
          // The null label is filtered out of the subtitle, so no stray separator is left. A
          // recent account under "Office" reads "اخیر · Office", and one without a badge reads
          // just "Office".
          const { icon, label } = badge ? BADGE[badge] : { icon: Receipt, label: null };
          return (
            <PickerRow
              title={account.name}
              subtitle={[label, account.generalName].filter(Boolean).join(" · ")}
              leadingIcon={icon}
              isSelected={account.id === selectedId}
              separator={separator}
              accessibilityLabel={[account.name, label].filter(Boolean).join("، ")}
              onPress={() => onSelect(account)}
            />
          );
        }}
        isLoading={query.isPending || query.isFetching || typed !== search}
        empty={
          search ? (
            <FinanceEmpty
              icon={Receipt}
              title="نوع هزینه‌ای با این نام نیست"
              description="کلمهٔ کوتاه‌تری بنویسید، مثل «اجاره» یا «حمل»."
            />
          ) : (
            <FinanceEmpty
              icon={Receipt}
              title="سرفصل هزینه‌ای تعریف نشده است"
              description="سرفصل‌های هزینه را از پنل مدیریت فروشگاه تعریف کنید."
            />
          )
        }
      />
    </View>
  );
}
