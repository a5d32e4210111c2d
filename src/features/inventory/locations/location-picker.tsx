/*
 * Lets the user search the storage locations of one branch and assign the one they tap to a
 * variant or to a whole product. The sheet is open while `target` is set, and the search is
 * mounted only then, so its state starts afresh after each closing. Typed text goes into local
 * state, which drives the search, and also up to the parent, which hands it back as the starting
 * text next time. A tap sends the assignment, and its success closes the sheet.
 */
import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import { useState } from "react";
import { ActivityIndicator, Pressable, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { ErrorState } from "@/ui/list/error-state";
import { Ltr } from "@/ui/ltr";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { type StorageLocationSummary, useAssignVariantLocation, useStorageLocationSearch } from "./api";

/** Has either a `variantId`, or a `productId` for all variants of the product. */
export type LocationPickerTarget = {
  branchId: number;
  variantId?: number;
  productId?: number;
  label: string;
};

type LocationPickerProps = {
  /**
   * Null keeps the sheet closed and its content unmounted.
   */
  target: LocationPickerTarget | null;
  /** Kept by the screen, so that the user types a shelf's code only once to assign it to several variants. */
  searchText: string;
  onSearchTextChange: (text: string) => void;
  onClose: () => void;
};

export function LocationPicker({ target, searchText, onSearchTextChange, onClose }: LocationPickerProps) {
  return (
    <AppSheet
      isOpen={target !== null}
      onClose={onClose}
      title={`افزودن محل · ${target?.label ?? ""}`}
      scrolls={false}
    >
      {target ? (
        <Choice
          target={target}
          searchText={searchText}
          onSearchTextChange={onSearchTextChange}
          onClose={onClose}
        />
      ) : null}
    </AppSheet>
  );
}

/**
 * Narrows `target` to non-null. `LocationPicker` renders `Choice` only when there is a target, so
 * `Choice` reads its fields without a check.
 */
type ChoiceProps = LocationPickerProps & { target: LocationPickerTarget };

function Choice({ target, searchText, onSearchTextChange, onClose }: ChoiceProps) {
  const { colors } = useTheme();
  const bottomInset = useSafeAreaInsets().bottom;
  const { branchId, variantId, productId } = target;
  // Only the first render reads `searchText`. After that this state feeds the input, and a change
  // of the prop alone would not show here.
  const [text, setText] = useState(searchText);
  // Trimmed for the search only, so the input keeps what was typed: "b25 " searches for "b25".
  const search = useStorageLocationSearch(branchId, text.trim());
  const assign = useAssignVariantLocation();
  // `onClose` is passed as the success callback, so after a failure the sheet stays open with its
  // text and results, and the user can tap again.
  const choose = ({ id: locationId }: StorageLocationSummary) =>
    assign.mutate({ variantId, productId, locationId }, { onSuccess: onClose });
  return (
    <View className="flex-1">
      <View className="px-5 pb-2">
        <SheetInput
          value={text}
          onChangeText={(typed) => {
            // Both calls are needed: the first updates the input and the search, the second lets
            // the text outlive this component.
            setText(typed);
            onSearchTextChange(typed);
          }}
          placeholder="کد یا نام محل، مثل b25"
          accessibilityLabel="جست‌وجوی محل"
          returnKeyType="search"
          autoCapitalize="characters"
          autoCorrect={false}
          autoFocus
        />
      </View>
      <BottomSheetFlatList
        data={search.data ?? []}
        keyExtractor={({ id }: StorageLocationSummary) => String(id)}
        renderItem={({ item }: { item: StorageLocationSummary }) => (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={`محل ${item.fullCode}`}
            disabled={assign.isPending}
            onPress={() => choose(item)}
            className="min-h-14 flex-row-reverse items-center gap-3 border-separator border-b active:opacity-60"
          >
            <Ltr className="font-medium">{item.fullCode}</Ltr>
            <Text numberOfLines={1} className="flex-1 text-[13px] text-muted-foreground">
              {item.title ?? ""}
            </Text>
            <Text className="text-[12px] text-muted-foreground">{item.levelName}</Text>
          </Pressable>
        )}
        ListEmptyComponent={
          search.isLoading ? (
            <ActivityIndicator color={colors.accent} style={{ paddingVertical: 24 }} />
          ) : search.isError ? (
            <ErrorState
              title="خطا در جست‌وجوی محل"
              error={search.error}
              onRetry={() => void search.refetch()}
            />
          ) : (
            <Text className="py-8 text-center text-muted-foreground">محلی پیدا نشد.</Text>
          )
        }
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingHorizontal: 20, paddingBottom: bottomInset + 16 }}
      />
    </View>
  );
}
