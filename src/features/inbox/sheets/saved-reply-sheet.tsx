import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import { useState } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { SavedReply } from "@/domain/inbox/records";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { Ltr } from "@/ui/ltr";
import { useOnOpen } from "@/ui/sheet/use-on-open";
import { Text } from "@/ui/text";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { useSavedReplies } from "../inbox-queries";
import { InboxSheet } from "./inbox-sheet";
import { ListNote, SearchField } from "./search-field";

const SEARCH_DELAY_MS = 250;

type SavedReplySheetProps = {
  isOpen: boolean;
  onClose: () => void;
  keepsKeyboard: boolean;
  initialQuery: string;
  onPick: (reply: SavedReply) => void;
};

/** Lets the user choose one of the shop's saved replies. */
export function SavedReplySheet(props: SavedReplySheetProps) {
  const { isOpen, onClose, keepsKeyboard, initialQuery, onPick } = props;
  const [query, setQuery] = useState(initialQuery);
  useOnOpen(isOpen, () => setQuery(initialQuery));
  const search = useDebouncedValue(query, SEARCH_DELAY_MS);
  const { data, isPending, isError, error, isFetching } = useSavedReplies(search, isOpen);
  const { bottom } = useSafeAreaInsets();
  const pick = (reply: SavedReply) => {
    onPick(reply);
    onClose();
  };
  const emptyText = () => {
    if (isError) return getUserFacingErrorMessage(error, "پاسخ‌ها بارگذاری نشد");
    if (search.trim()) return "پاسخی پیدا نشد.";
    return "هنوز پاسخ آماده‌ای ندارید. پاسخ‌ها را در پنل وب بسازید.";
  };
  return (
    <InboxSheet
      isOpen={isOpen}
      onClose={onClose}
      title="پاسخ آماده"
      scrolls={false}
      keepsKeyboard={keepsKeyboard}
    >
      <SearchField
        value={query}
        onChange={setQuery}
        placeholder="جستجو در پاسخ‌ها یا /میانبر"
        accessibilityLabel="جستجو در پاسخ‌های آماده"
        isBusy={isFetching}
      />
      <BottomSheetFlatList
        data={data ?? []}
        keyExtractor={({ id }: SavedReply) => String(id)}
        renderItem={({ item }: { item: SavedReply }) => <ReplyRow reply={item} onPress={() => pick(item)} />}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingHorizontal: 20, gap: 10, paddingBottom: bottom + 16 }}
        ListEmptyComponent={<ListNote isPending={isPending} text={emptyText()} />}
      />
    </InboxSheet>
  );
}

const ReplyRow = ({
  reply: { title, shortcut, body },
  onPress,
}: {
  reply: SavedReply;
  onPress: () => void;
}) => (
  <AnimatedPressable
    accessibilityRole="button"
    accessibilityLabel={`انتخاب ${title}`}
    onPress={onPress}
    className="gap-1 rounded-2xl border border-border bg-surface p-3"
  >
    <View className="flex-row-reverse items-center gap-2">
      <Text numberOfLines={1} className="flex-1 font-bold">
        {title}
      </Text>
      {shortcut ? <Ltr className="text-[12px] text-link">{`/${shortcut}`}</Ltr> : null}
    </View>
    <Text numberOfLines={3} className="text-[13px] text-muted-foreground">
      {body}
    </Text>
  </AnimatedPressable>
);
