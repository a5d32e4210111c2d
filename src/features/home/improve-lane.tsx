/*
 * Passes the suggested improvements to the attention lane with a limit of three rows. A press goes
 * to the caller, while a long press puts the item in the overlay store, which opens the sheet for
 * snoozing or hiding it. Without suggestions, what remains is a link to the hidden ones, or
 * nothing if none are hidden.
 */
import { View } from "react-native";
import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import type { AttentionItem } from "@/domain/home/attention-item";
import { faNumber } from "@/domain/text/fa-number";
import { haptic } from "@/ui/haptic";
import { AttentionLane } from "./attention-lane";
import { LinkText } from "./home-section";

const MAX_ROWS = 3;

type ImproveLaneProps = {
  items: AttentionItem[];
  hiddenCount: number;
  onSelectItem: (item: AttentionItem) => void;
  onOpenHidden: () => void;
};

/** Suggested improvements for the shop, which are not urgent, and a link to those that the user has hidden. */
export function ImproveLane({ items, hiddenCount, onSelectItem, onOpenHidden }: ImproveLaneProps) {
  const setImproveActionsItem = useUiOverlayStore((state) => state.setImproveActionsItem);
  // The usual link sits in the lane's header, which is not drawn here. This separate link keeps
  // the hidden items within reach after the user has hidden the last suggestion.
  if (items.length === 0) {
    const count = faNumber(hiddenCount);
    return hiddenCount > 0 ? (
      <View className="items-end px-1">
        <LinkText
          label={`مخفی‌ها (${count})`}
          accessibilityLabel={`مخفی‌ها، ${count} مورد`}
          onPress={onOpenHidden}
        />
      </View>
    ) : null;
  }
  return (
    <AttentionLane
      title="بهبود فروشگاه"
      items={items}
      maxRows={MAX_ROWS}
      onSelectItem={onSelectItem}
      onLongPressItem={(item) => {
        // Returns before the haptic, so a long press on an item that cannot be snoozed gives no
        // sign that something opened.
        if (!item.snoozable) return;
        haptic.impact();
        setImproveActionsItem(item);
      }}
      headerAction={hiddenCount > 0 ? { label: "مخفی‌ها", onPress: onOpenHidden } : undefined}
    />
  );
}
