import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import Receipt from "lucide-react-native/icons/receipt";
import { useState } from "react";
import { ActivityIndicator, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { loadMore } from "@/core/load-more";
import type { ChequeRecord } from "@/domain/accounting/records";
import { haptic } from "@/ui/haptic";
import { SheetSearch } from "@/ui/sheet/sheet-search";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { FinanceSheet } from "../kit/finance-sheet";
import { SheetListState } from "../kit/sheet-list-state";
import { FinanceEmpty } from "../kit/state-panels";
import { useChequesFiltered } from "../treasury/cheques/api";
import { ChequeListRow } from "../treasury/cheques/cheque-list-row";

type InHandChequePickerSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  onSelect: (cheque: ChequeRecord) => void;
  title?: string;
};

/** Picks a received cheque to pay with. */
export function InHandChequePickerSheet({
  isOpen,
  onClose,
  onSelect,
  title = "خرج کدام چک؟",
}: InHandChequePickerSheetProps) {
  return (
    <FinanceSheet isOpen={isOpen} onClose={onClose} title={title}>
      <InHandChequeList
        onSelect={(cheque) => {
          haptic.selection();
          onSelect(cheque);
          onClose();
        }}
      />
    </FinanceSheet>
  );
}

// The sheet builds its content at every opening, so that the search begins empty.
function InHandChequeList({ onSelect }: Pick<InHandChequePickerSheetProps, "onSelect">) {
  const bottomInset = useSafeAreaInsets().bottom;
  const [text, setText] = useState("");
  const q = useDebouncedValue(text.trim());
  const list = useChequesFiltered({ view: "in_hand", ...(q && { q }) });
  const { cheques } = list;
  return (
    <View className="flex-1">
      <SheetSearch
        value={text}
        onChange={setText}
        placeholder="شمارهٔ چک، بانک یا نام صاحب چک"
        accessibilityLabel="جستجوی چک"
      />
      <SheetListState
        query={list}
        hasRows={cheques.length > 0}
        isLoading={list.isPending}
        empty={
          <FinanceEmpty
            icon={Receipt}
            title={q ? "چکی با این مشخصات نزد شما نیست" : "چک دریافتی نزد شما نیست"}
            description="فقط چک‌های دریافتیِ نزد صندوق را می‌شود خرج کرد."
          />
        }
      >
        <BottomSheetFlatList
          data={cheques}
          keyExtractor={({ id }) => id}
          renderItem={({ item, index }) => (
            <ChequeListRow
              cheque={item}
              onPress={() => onSelect(item)}
              separator={index < cheques.length - 1}
            />
          )}
          ListFooterComponent={list.isFetchingNextPage ? <ActivityIndicator className="py-6" /> : null}
          onEndReachedThreshold={0.4}
          onEndReached={() => loadMore(list)}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={{ paddingHorizontal: 12, paddingBottom: bottomInset + 16 }}
        />
      </SheetListState>
    </View>
  );
}
