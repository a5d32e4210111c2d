/*
 * Draws the card that names the document's type and, where a change is allowed, a row of chips to
 * pick another. The parent owns the type: pressing a chip only calls `onChange`, and the new
 * choice comes back as a prop. The chip row keeps its own width and the chip positions in refs,
 * filled by separate layout events. Several events and each change of type try to scroll to the
 * selected chip, and a try does nothing until both measurements exist.
 */
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import CircleMinus from "lucide-react-native/icons/circle-minus";
import CirclePlus from "lucide-react-native/icons/circle-plus";
import Package from "lucide-react-native/icons/package";
import PackagePlus from "lucide-react-native/icons/package-plus";
import SlidersHorizontal from "lucide-react-native/icons/sliders-horizontal";
import Store from "lucide-react-native/icons/store";
import Trash2 from "lucide-react-native/icons/trash-2";
import Truck from "lucide-react-native/icons/truck";
import { useCallback, useEffect, useRef } from "react";
import { type LayoutRectangle, Pressable, ScrollView, View } from "react-native";
import {
  INVENTORY_FORM_TYPE_HELPER,
  INVENTORY_FORM_TYPE_LABEL,
  INVENTORY_FORM_TYPES,
  type InventoryFormType,
} from "@/domain/inventory/form-types";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

/**
 * Typed as a full `Record`, so a type added to `InventoryFormType` without an icon fails to
 * compile.
 */
const ICONS: Record<InventoryFormType, IconComponent> = {
  GOODS_RECEIPT: Package,
  OPENING: PackagePlus,
  ADJUSTMENT_IN: CirclePlus,
  ADJUSTMENT_OUT: CircleMinus,
  WASTE: Trash2,
  ISSUE: Store,
  TRANSFER: Truck,
  RECLASS: ArrowLeftRight,
  COUNT: SlidersHorizontal,
};

type DocumentTypeCardProps = {
  type: InventoryFormType;
  /**
   * The types offered as chips, used only together with `onChange`. If `type` is not among them,
   * the card still shows it, but no chip is selected.
   */
  types?: readonly InventoryFormType[];
  /** Absent if the type cannot be changed. */
  onChange?: (type: InventoryFormType) => void;
};

/** Shows the document's type with an explanation and, if the type can be changed, the types to choose from. */
export function DocumentTypeCard({ type, types = INVENTORY_FORM_TYPES, onChange }: DocumentTypeCardProps) {
  return (
    <View className="overflow-hidden rounded-2xl border border-border bg-surface pb-3">
      <View className="flex-row-reverse items-start gap-3 px-4 pt-4 pb-1">
        <View className="size-11 items-center justify-center rounded-full bg-accent-soft">
          <Icon as={ICONS[type]} color="accentSoftForeground" />
        </View>
        <View className="min-w-0 flex-1">
          <Text accessibilityRole="header" className="font-bold text-[15px]">
            {INVENTORY_FORM_TYPE_LABEL[type]}
          </Text>
          <Text className="text-[12px] text-muted-foreground">{INVENTORY_FORM_TYPE_HELPER[type]}</Text>
        </View>
      </View>
      {onChange ? <TypeChips type={type} types={types} onChange={onChange} /> : null}
    </View>
  );
}

type TypeChipsProps = {
  type: InventoryFormType;
  types: readonly InventoryFormType[];
  onChange: (type: InventoryFormType) => void;
};

/** A right-to-left row of document types, which scrolls to the selected one. */
function TypeChips({ type, types, onChange }: TypeChipsProps) {
  const scroller = useRef<ScrollView>(null);
  // Zero means that the row has not been measured yet. A ref is enough, as nothing drawn depends
  // on the width.
  const width = useRef(0);
  // Positions are relative to the scrolled content, which is what `scrollTo` expects.
  const chips = useRef(new Map<InventoryFormType, LayoutRectangle>());
  const showChosen = useCallback(() => {
    const chip = chips.current.get(type);
    if (!chip || !width.current) return;
    // Puts the middle of the chip in the middle of the row. A chip at x 300 that is 80 wide, in a
    // row 360 wide, gives 300 + 40 - 180 = 160.
    scroller.current?.scrollTo({ x: chip.x + chip.width / 2 - width.current / 2, animated: false });
  }, [type]);
  // `showChosen` gets a new identity when `type` changes, so this follows a new selection. If
  // nothing is measured yet, the layout handlers below do the first scroll.
  useEffect(showChosen, [showChosen]);
  return (
    <ScrollView
      ref={scroller}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      onLayout={({ nativeEvent }) => {
        width.current = nativeEvent.layout.width;
        showChosen();
      }}
      onContentSizeChange={showChosen}
      contentContainerStyle={CHIPS}
    >
      {types.map((one) => (
        <View
          key={one}
          onLayout={({ nativeEvent }) => {
            chips.current.set(one, nativeEvent.layout);
            // The other chips are only recorded, ready for when one of them is selected.
            if (one === type) showChosen();
          }}
        >
          <TypeChip type={one} isSelected={one === type} onPress={() => onChange(one)} />
        </View>
      ))}
    </ScrollView>
  );
}

/**
 * The reversed row puts the first type at the right edge.
 */
const CHIPS = { flexDirection: "row-reverse", gap: 8, paddingHorizontal: 16, paddingTop: 8 } as const;

type TypeChipProps = { type: InventoryFormType; isSelected: boolean; onPress: () => void };

function TypeChip({ type, isSelected, onPress }: TypeChipProps) {
  const { isDark } = useTheme();
  const label = INVENTORY_FORM_TYPE_LABEL[type];
  // Applies to the icon of a selected chip only; other icons are muted.
  const ink = isDark ? "link" : "accent";
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`نوع سند: ${label}`}
      aria-selected={isSelected}
      onPress={withSelection(onPress)}
      className={cn(
        "min-h-11 flex-row-reverse items-center gap-1.5 rounded-xl border px-3 active:opacity-70",
        isSelected ? "border-accent bg-accent-soft" : "border-border bg-surface",
      )}
    >
      <Icon as={ICONS[type]} size={ICON_SIZE.sm} color={isSelected ? ink : "mutedForeground"} />
      <Text className={cn("text-[13px]", isSelected && "font-medium text-accent")}>{label}</Text>
    </Pressable>
  );
}
