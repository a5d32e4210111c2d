import ListChecks from "lucide-react-native/icons/list-checks";
import { useCallback, useMemo, useRef } from "react";
import { FlatList, View } from "react-native";
import Animated, { FadeInDown } from "react-native-reanimated";
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { listKeyboard } from "@/ui/form/hand-scanner";
import { EmptyState } from "@/ui/list/empty-state";
import { FAST_OVERLAY_TIMING } from "@/ui/theme/motion";
import { InventoryDocumentItemCard } from "../lines/item-card";
import { type ChangeItems, lineActions, lineKeys } from "../lines/line-changes";

const ENTER = FadeInDown.duration(FAST_OVERLAY_TIMING.enter);
const TOP_GAP = 16;
/**
 * By then the keyboard has opened and made the list shorter, and the second tap of a double tap has come. An earlier
 * scroll would make that tap focus the next line's quantity.
 */
const SCROLL_DELAY_MS = 350;

type SelectedTabProps = {
  items: InventoryDocumentItem[];
  onChange: ChangeItems;
  isAdjustment: boolean;
  requiresUnitPrice: boolean;
  unitPriceLabel?: string;
  onShowProducts: () => void;
};

export function SelectedTab(props: SelectedTabProps) {
  const { items, onChange, isAdjustment, requiresUnitPrice, unitPriceLabel, onShowProducts } = props;
  const list = useRef<FlatList<InventoryDocumentItem>>(null);
  const keys = lineKeys(items);
  const count = items.length;
  const scrollTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const scrollLater = useCallback(
    (index: number) => {
      clearTimeout(scrollTimer.current);
      scrollTimer.current = setTimeout(() => {
        // After a removal, the index may belong to another line, or to none, and `scrollToIndex` would throw.
        if ((list.current?.props.data?.length ?? 0) < count) return;
        list.current?.scrollToIndex({ index, viewOffset: TOP_GAP, animated: true });
      }, SCROLL_DELAY_MS);
    },
    [count],
  );
  const actions = useMemo(
    () =>
      Array.from({ length: count }, (_, index) => ({
        ...lineActions(onChange, index, isAdjustment),
        onQuantityFocus: () => scrollLater(index),
      })),
    [count, onChange, isAdjustment, scrollLater],
  );

  if (count === 0) {
    return (
      <View className="flex-1 justify-center">
        <EmptyState
          icon={ListChecks}
          title="هنوز کالایی انتخاب نشده است"
          actionLabel="رفتن به کالاها"
          onAction={onShowProducts}
        />
      </View>
    );
  }
  const keyboard = listKeyboard();
  return (
    <FlatList
      ref={list}
      data={items}
      keyExtractor={(_, index) => keys[index]}
      renderItem={({ item, index }) => (
        <Animated.View entering={ENTER}>
          <InventoryDocumentItemCard
            item={item}
            isAdjustment={isAdjustment}
            requiresUnitPrice={requiresUnitPrice}
            unitPriceLabel={unitPriceLabel}
            {...actions[index]}
          />
        </Animated.View>
      )}
      ItemSeparatorComponent={SelectedItemSeparator}
      contentContainerStyle={PADDING}
      {...keyboard}
      onScrollBeginDrag={() => {
        clearTimeout(scrollTimer.current);
        keyboard.onScrollBeginDrag?.();
      }}
      onScrollToIndexFailed={({ index, averageItemLength }) => {
        // The position of a card that has never rendered is unknown, so scroll to an estimate first, then to the card.
        const offset = Math.max(0, averageItemLength * index - TOP_GAP);
        list.current?.scrollToOffset({ offset, animated: true });
        scrollLater(index);
      }}
    />
  );
}

const SelectedItemSeparator = () => <View className="h-2.5" />;
const PADDING = { paddingHorizontal: 16, paddingTop: 8, paddingBottom: 96 };
