/*
 * Draws one row of the specs table: the label and value cells, then a line with a hint or
 * duplicate warning beside the move and remove buttons. The row keeps no state of its own. Text,
 * selection and edit mode come in through props, and each tap or keystroke goes back out through a
 * callback, so the parent must pass the changed row down before the screen shows it. The label
 * cell switches between a text input and a picker, depending on whether its label is being edited.
 */
import ArrowDown from "lucide-react-native/icons/arrow-down";
import ArrowUp from "lucide-react-native/icons/arrow-up";
import Check from "lucide-react-native/icons/check";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import X from "lucide-react-native/icons/x";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { SelectOrAdd, type SelectOrAddItem } from "./select-or-add";
import type { SpecDraftRow } from "./specs";

const ORIGIN_HINTS = {
  template: "پیشنهاد بر اساس دسته‌بندی محصول",
  history: "پیشنهاد بر اساس محصول‌های قبلی",
};

type SpecTableRowProps = {
  row: SpecDraftRow;
  /**
   * Zero-based position in the table. Together with `total` it decides which move button is off.
   */
  index: number;
  total: number;
  isLast: boolean;
  /** True for the first rows, whose specs are also shown in the product form itself. */
  hasAccentMarker: boolean;
  isDuplicate: boolean;
  /**
   * Set by the parent, which tracks the row being edited, so starting an edit here is only a
   * request through `onStartEditLabel`.
   */
  isEditingLabel: boolean;
  definitionItems: readonly SelectOrAddItem[];
  onStartEditLabel: () => void;
  onEndEditLabel: () => void;
  /**
   * Gets the raw text of the input, spaces included. Trimming it here would swallow the space
   * typed between two words.
   */
  onLabelChange: (label: string) => void;
  /**
   * Gets the `value` of the chosen item, which need not belong to a real definition, as the list
   * can also hold a loading or empty notice. The receiver has to look it up first.
   */
  onSelectDefinition: (value: string) => void;
  onValueChange: (value: string) => void;
  onMoveUp: () => void;
  onMoveDown: () => void;
  onRemove: () => void;
};

export function SpecTableRow(props: SpecTableRowProps) {
  const { row, index, total, isLast, hasAccentMarker, isDuplicate } = props;
  // Undefined for a row without a suggestion origin. The text below then stays empty but keeps its
  // `flex-1`, which holds the buttons at the edge of the row.
  const originHint = row.suggestion && ORIGIN_HINTS[row.suggestion];
  // The duplicate warning takes the place of the origin hint, since both share one line. With a
  // single row, `index` 0 equals both 0 and `total - 1`, so both arrows are off and only removal
  // is left.
  return (
    <View className={cn("px-3 pt-2 pb-1", !isLast && "border-separator border-b")}>
      {hasAccentMarker ? (
        <View className="absolute top-2 right-0 bottom-2 w-[3px] rounded-l bg-accent" />
      ) : null}
      <View className="flex-row-reverse items-center gap-2">
        <View className="min-w-0 flex-1">
          <LabelCell {...props} />
        </View>
        <View className="min-w-0 flex-[1.4]">
          <SheetInput
            value={row.value}
            onChangeText={props.onValueChange}
            placeholder="مقدار مشخصه"
            accessibilityLabel={`مقدار ${row.label.trim() || "مشخصه"}`}
            style={CELL}
          />
        </View>
      </View>
      <View className="-ml-2 flex-row-reverse items-center">
        <Text
          className={cn("flex-1 text-[12px]", isDuplicate ? "text-warning-text" : "text-muted-foreground")}
        >
          {isDuplicate ? "این مشخصه تکراری است — فقط آخرین مقدار ذخیره می‌شود" : originHint}
        </Text>
        <RowAction icon={ArrowUp} label="انتقال به بالا" isOff={index === 0} onPress={props.onMoveUp} />
        <RowAction
          icon={ArrowDown}
          label="انتقال به پایین"
          isOff={index === total - 1}
          onPress={props.onMoveDown}
        />
        <RowAction icon={X} label="حذف مشخصه" color="danger" onPress={props.onRemove} />
      </View>
    </View>
  );
}

function LabelCell({
  row,
  isEditingLabel,
  definitionItems,
  onStartEditLabel,
  onEndEditLabel,
  onLabelChange,
  onSelectDefinition,
}: SpecTableRowProps) {
  const { localId, definitionId } = row;
  const label = row.label.trim();
  // Submitting, leaving the input and tapping the check mark all call `onEndEditLabel`, and one
  // edit can trigger more than one of them, so the handler must tolerate repeated calls. The left
  // padding of 32 overrides the horizontal 10 of `CELL` on that side and keeps the text clear of
  // the check mark.
  if (isEditingLabel) {
    return (
      <View className="justify-center">
        <SheetInput
          autoFocus
          value={row.label}
          onChangeText={onLabelChange}
          onSubmitEditing={onEndEditLabel}
          onBlur={onEndEditLabel}
          returnKeyType="done"
          placeholder="نام مشخصه"
          accessibilityLabel="نام مشخصه"
          style={[CELL, { paddingLeft: 32 }]}
        />
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="تایید نام مشخصه"
          hitSlop={8}
          onPress={onEndEditLabel}
          className="absolute left-2"
        >
          <Icon as={Check} size={ICON_SIZE.sm} color="accent" />
        </Pressable>
      </View>
    );
  }
  // A definition id of 7 gives the value "7" and marks that item as selected. A label typed by
  // hand has no id, so it gets a value such as `custom-` plus the row's `localId`, which matches
  // no item, and nothing is marked. The comparison with undefined, rather than a truthiness check,
  // keeps an id of 0 valid.
  const id = definitionId === undefined ? undefined : String(definitionId);
  return (
    <SelectOrAdd
      width={300}
      placement="bottom"
      triggerVariant="unstyled"
      value={{ value: id ?? `custom-${localId}`, label }}
      items={definitionItems}
      selectedValues={id === undefined ? [] : [id]}
      addLabel="نوشتن مشخصهٔ جدید"
      onValueChange={onSelectDefinition}
      onAddNew={onStartEditLabel}
    >
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`مشخصه: ${label || "انتخاب مشخصه"}`}
        className="min-h-11 flex-row-reverse items-center gap-1 active:opacity-70"
      >
        <Text numberOfLines={1} className={cn("shrink font-medium", !label && "text-muted-foreground")}>
          {label || "انتخاب مشخصه"}
        </Text>
        <Icon as={ChevronDown} size={ICON_SIZE.xs} color="mutedForeground" />
      </Pressable>
    </SelectOrAdd>
  );
}

type RowActionProps = {
  icon: IconComponent;
  label: string;
  color?: "danger";
  /**
   * Blocks the press as well as fading the button. Left out, the action stays available.
   */
  isOff?: boolean;
  onPress: () => void;
};

function RowAction({ icon, label, color, isOff = false, onPress }: RowActionProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-disabled={isOff}
      disabled={isOff}
      onPress={onPress}
      className="size-10 items-center justify-center active:opacity-70"
      style={isOff && { opacity: 0.3 }}
    >
      <Icon as={icon} size={ICON_SIZE.sm} color={color ?? "mutedForeground"} />
    </Pressable>
  );
}

/**
 * Shared by the label and value inputs so that their text lines up. It can stand below the
 * components because they read it only when they render, after the module has loaded.
 */
const CELL = { paddingHorizontal: 10 };
