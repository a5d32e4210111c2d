/*
 * Shows samples or presets as a sideways scrolling row of small pictures, with an optional last
 * tile that opens the full list. The strip holds no state: the parent passes `selectedId` and gets
 * taps back through `onSelect` and long presses through `onPeek`.
 */
import { Image } from "expo-image";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import { Pressable, StyleSheet, View } from "react-native";
import { cn } from "@/ui/cn";
import { Icon, type IconComponent } from "@/ui/icon";
import { SideScroll } from "@/ui/side-scroll";
import { Text } from "@/ui/text";
import type { StudioThumbItem } from "./thumb-item";

type ThumbStripProps = {
  items: readonly StudioThumbItem[];
  /**
   * An id that matches no item is allowed; then no thumbnail is highlighted.
   */
  selectedId: string;
  onSelect: (id: string) => void;
  /** Called on a long press, to show the picture enlarged. */
  onPeek: (item: StudioThumbItem) => void;
  /**
   * Drawn in place of the picture for items whose `imageUrl` is null, such as `NO_SAMPLE_THUMB`.
   */
  fallbackIcon: IconComponent;
  emptyLabel: string;
  disabled?: boolean;
  /**
   * Without this callback, the "show all" tile is left out.
   */
  onShowMore?: () => void;
};

export function ThumbStrip({
  items,
  selectedId,
  onSelect,
  onPeek,
  fallbackIcon,
  emptyLabel,
  disabled = false,
  onShowMore,
}: ThumbStripProps) {
  // With no items, the label replaces the whole row, including the "show all" tile.
  if (items.length === 0) return <Text className="text-[12px] text-muted-foreground">{emptyLabel}</Text>;
  return (
    <SideScroll gap={8} inset={0}>
      {items.map((item) => (
        <Thumb
          key={item.id}
          item={item}
          isSelected={item.id === selectedId}
          fallbackIcon={fallbackIcon}
          disabled={disabled}
          onPress={() => onSelect(item.id)}
          onPeek={() => onPeek(item)}
        />
      ))}
      {onShowMore ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="مشاهده همه"
          disabled={disabled}
          onPress={onShowMore}
          className="h-[74px] w-[72px] items-center justify-center gap-1.5 rounded-xl border border-border border-dashed active:opacity-70"
        >
          <Icon as={LayoutGrid} color="accent" />
          <Text className="text-center text-[11px]">مشاهده همه</Text>
        </Pressable>
      ) : null}
    </SideScroll>
  );
}

/**
 * The callbacks take no arguments, because `ThumbStrip` has already bound them to the item.
 */
type ThumbProps = {
  item: StudioThumbItem;
  isSelected: boolean;
  fallbackIcon: IconComponent;
  disabled: boolean;
  onPress: () => void;
  onPeek: () => void;
};

/**
 * A hold of 250 ms enlarges the picture, and releasing it then does not also select the item.
 * Without a picture no long-press handler is set, so a long hold still counts as a normal tap.
 * `disabled` blocks both gestures and dims the thumbnail.
 */
function Thumb({ item, isSelected, fallbackIcon, disabled, onPress, onPeek }: ThumbProps) {
  const { name, imageUrl } = item;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={name}
      aria-selected={isSelected}
      disabled={disabled}
      onPress={onPress}
      onLongPress={imageUrl ? onPeek : undefined}
      delayLongPress={250}
      className="gap-1"
      style={disabled && { opacity: 0.7 }}
    >
      <View
        className={cn(
          "h-[74px] w-[58px] items-center justify-center overflow-hidden rounded-xl bg-surface-tertiary",
          isSelected ? "border-2 border-accent" : "border border-border",
        )}
      >
        {imageUrl ? (
          <Image
            source={{ uri: imageUrl }}
            style={StyleSheet.absoluteFill}
            contentFit="cover"
            transition={100}
            accessibilityIgnoresInvertColors
          />
        ) : (
          <Icon as={fallbackIcon} color="mutedForeground" />
        )}
      </View>
      <Text
        numberOfLines={1}
        className={cn("w-[58px] text-center text-[10px]", !isSelected && "text-muted-foreground")}
      >
        {name}
      </Text>
    </Pressable>
  );
}
