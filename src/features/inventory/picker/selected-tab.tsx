import ListChecks from "lucide-react-native/icons/list-checks";
import { useMemo, useRef } from "react";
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
const KEYBOARD_MS = 120;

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
  const actions = useMemo(() => {
    const scrollTo = (index: number) =>
      list.current?.scrollToIndex({ index, viewOffset: TOP_GAP, animated: true });
    return Array.from({ length: count }, (_, index) => ({
      ...lineActions(onChange, index, isAdjustment),
      onQuantityFocus: () => {
        scrollTo(index);
        // Scroll again once the keyboard has opened and made the list shorter.
        setTimeout(() => scrollTo(index), KEYBOARD_MS);
      },
    }));
  }, [count, onChange, isAdjustment]);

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
      {...listKeyboard()}
      onScrollToIndexFailed={({ index, averageItemLength }) => {
        // The position of a card that has never rendered is unknown, so scroll to an estimate first, then to the card.
        const offset = Math.max(0, averageItemLength * index - TOP_GAP);
        list.current?.scrollToOffset({ offset, animated: true });
        setTimeout(
          () => list.current?.scrollToIndex({ index, viewOffset: TOP_GAP, animated: true }),
          KEYBOARD_MS,
        );
      }}
    />
  );
}

const SelectedItemSeparator = () => <View className="h-2.5" />;
const PADDING = { paddingHorizontal: 16, paddingTop: 8, paddingBottom: 96 };
