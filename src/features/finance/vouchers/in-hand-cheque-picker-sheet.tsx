/*
 * Shows a searchable sheet of the cheques in hand. The search is part of the query: the typed text
 * is trimmed and debounced, then sent as a filter, and the returned cheques are listed without
 * further filtering here. The same list object feeds the rows, the loading state and the paging.
 */
import Receipt from "lucide-react-native/icons/receipt";
import { useState } from "react";
import { View } from "react-native";
import type { ChequeRecord } from "@/domain/accounting/records";
import { SheetSearch } from "@/ui/sheet/sheet-search";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { PickerFrame, PickerList, type PickerSheetProps } from "../kit/picker";
import { FinanceEmpty } from "../kit/state-panels";
import { useChequesFiltered } from "../treasury/cheques/api";
import { ChequeListRow } from "../treasury/cheques/cheque-list-row";

/**
 * There is no selectedId because the rows do not mark a current choice.
 */
type InHandChequePickerSheetProps = Omit<PickerSheetProps<ChequeRecord>, "selectedId">;

/** Lets the user pick a received cheque to pay with. */
export function InHandChequePickerSheet({ title = "خرج کدام چک؟", ...sheet }: InHandChequePickerSheetProps) {
  return (
    <PickerFrame {...sheet} title={title}>
      {(pick) => <InHandCheques onSelect={pick} />}
    </PickerFrame>
  );
}

function InHandCheques({ onSelect }: Pick<InHandChequePickerSheetProps, "onSelect">) {
  const [text, setText] = useState("");
  // The field shows the text at once, while q follows after a delay, so that a request is not
  // started for every key press. Trimming comes first, so "12" and "12 " lead to the same search.
  const q = useDebouncedValue(text.trim());
  // Spreading an empty string adds no key, so without a search the filter is just the view. The
  // empty message also depends on q, not on the text, so that it describes the search that was
  // requested.
  const list = useChequesFiltered({ view: "in_hand", ...(q && { q }) });
  return (
    <View className="flex-1">
      <SheetSearch
        value={text}
        onChange={setText}
        placeholder="شمارهٔ چک، بانک یا نام صاحب چک"
        accessibilityLabel="جستجوی چک"
      />
      <PickerList
        query={list}
        rows={list.cheques}
        keyOf={({ id }) => id}
        renderRow={(cheque, separator) => (
          <ChequeListRow cheque={cheque} onPress={() => onSelect(cheque)} separator={separator} />
        )}
        isLoading={list.isPending}
        empty={
          <FinanceEmpty
            icon={Receipt}
            title={q ? "چکی با این مشخصات نزد شما نیست" : "چک دریافتی نزد شما نیست"}
            description="فقط چک‌های دریافتیِ نزد صندوق را می‌شود خرج کرد."
          />
        }
        paging={list}
      />
    </View>
  );
}
