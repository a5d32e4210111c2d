/*
 * Shows a sheet in which the user edits a product's specs as a draft. Definitions and suggestions
 * come from queries, and `useSpecsDraft` holds the rows and the id of the row being edited. The
 * rows are drawn by `SpecTableRow`, whose callbacks are bound here to the row's `localId` and lead
 * back into the draft. Suggestions not yet in the table appear as chips below it. Confirming
 * passes the draft's result to the caller and closes the sheet, while closing it in another way
 * calls only `onClose`.
 */
import ListTodo from "lucide-react-native/icons/list";
import Plus from "lucide-react-native/icons/plus";
import { ActivityIndicator, Keyboard, Pressable, View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { AppButton } from "@/ui/app-button";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { EmptyState } from "@/ui/list/empty-state";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { SelectOrAddItem } from "./select-or-add";
import { PROMOTED_SPEC_COUNT } from "./selector-rows";
import { SpecTableRow } from "./spec-table-row";
import { buildSpecKey, type SpecInput } from "./specs";
import { type SpecDefinition, useSpecDefinitions, useSpecSuggestions } from "./specs-api";
import { MAX_SPEC_ROWS, useSpecsDraft } from "./use-specs-draft";

type ProductSpecsSheetProps = {
  isOpen: boolean;
  specs: readonly SpecInput[];
  categoryIds: readonly number[];
  /**
   * Left out when there is no product id to base suggestions on, in which case they depend on the
   * categories alone.
   */
  productId?: number;
  onClose: () => void;
  /**
   * Receives the full list of specs rather than the changes, and is called before `onClose`.
   */
  onSave: (specs: SpecInput[]) => void;
};

/** A table of a product's specs. The form gets the changes only when the user taps the confirm button. */
export function ProductSpecsSheet(props: ProductSpecsSheetProps) {
  const { isOpen, specs, categoryIds, productId, onClose, onSave } = props;
  const { colors } = useTheme();
  const definitions = useSpecDefinitions();
  // Fetched only while the sheet is open. The definitions above have no such condition and load as
  // soon as this component mounts.
  const { data: suggestions = [] } = useSpecSuggestions({ categoryIds, productId, enabled: isOpen });
  const draft = useSpecsDraft({ isOpen, specs, suggestions });
  const { rows } = draft;

  // One key per row in the same order, so `keys[index]` below belongs to `rows[index]`. Filtering
  // or sorting this list would put the duplicate warning on the wrong row.
  const keys = rows.map(({ label }) => buildSpecKey(label));
  // Flags each row of a matching group, not just the later ones: with the keys a, b, a, rows 0 and
  // 2 are marked. Blank labels share the empty key but are not duplicates, so several fresh rows
  // can stand side by side without a warning.
  const isDuplicate = (key: string) => key !== "" && keys.filter((one) => one === key).length > 1;
  // Compares keys rather than definition ids, so a label typed by hand also hides its chip.
  // Removing or renaming that row brings the chip back.
  const chips = suggestions.filter(({ label }) => !keys.includes(buildSpecKey(label)));
  const items = definitionItems(definitions.data, definitions.isLoading);
  // Uses `>=` so that the add button also stays off if a product arrives with more rows than the
  // limit.
  const isFull = rows.length >= MAX_SPEC_ROWS;

  // Takes the result from the draft first and closes last, so the caller has the specs before it
  // changes `isOpen`.
  const confirm = () => {
    Keyboard.dismiss();
    onSave(draft.confirm());
    onClose();
  };

  // Rows are keyed by `localId`, not by index or label, so an input keeps its focus and text when
  // its row moves or its label changes. The accent marker goes by position instead: a row moved up
  // into the first `PROMOTED_SPEC_COUNT` places gains it, and the one pushed out loses it.
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={onClose}
      title="مشخصات محصول"
      showBorder
      primaryLabel="تایید"
      primaryAccessibilityLabel="ثبت مشخصات"
      onPrimaryPress={confirm}
    >
      {rows.length === 0 ? (
        <EmptyState
          icon={ListTodo}
          title="هنوز مشخصاتی ثبت نشده است"
          message="مشخصات، توضیح‌های محصول‌اند مثل جنس یا وزن — تنوع نمی‌سازند"
        />
      ) : (
        <View className="overflow-hidden rounded-2xl border border-border bg-surface">
          <View
            accessibilityRole="header"
            className="flex-row-reverse gap-2 border-separator border-b bg-surface-secondary px-3 py-2"
          >
            <Text className="flex-1 font-medium text-[12px] text-muted-foreground">مشخصه</Text>
            <View className="flex-[1.4] flex-row-reverse justify-between">
              <Text className="font-medium text-[12px] text-muted-foreground">مقدار</Text>
              <Text className="font-medium text-[12px] text-muted-foreground">کارها</Text>
            </View>
          </View>
          {rows.map((row, index) => (
            <SpecTableRow
              key={row.localId}
              row={row}
              index={index}
              total={rows.length}
              isLast={index === rows.length - 1}
              hasAccentMarker={index < PROMOTED_SPEC_COUNT}
              isDuplicate={isDuplicate(keys[index])}
              isEditingLabel={draft.editingId === row.localId}
              definitionItems={items}
              onStartEditLabel={() => draft.setEditingId(row.localId)}
              onEndEditLabel={() => draft.setEditingId(undefined)}
              onLabelChange={(label) => draft.typeLabel(row.localId, label)}
              onSelectDefinition={(value) => {
                // Item values are strings, so ids are compared as strings. The loading and empty
                // notices match no definition, and choosing one leaves the row as it was.
                const definition = definitions.data?.find(({ id }) => String(id) === value);
                if (definition) draft.pickDefinition(row.localId, definition);
              }}
              onValueChange={(value) => draft.typeValue(row.localId, value)}
              onMoveUp={() => draft.move(row.localId, -1)}
              onMoveDown={() => draft.move(row.localId, 1)}
              onRemove={() => draft.remove(row)}
            />
          ))}
        </View>
      )}
      <AppButton variant="outline" icon={Plus} label="افزودن مشخصه" disabled={isFull} onPress={draft.add} />
      {chips.length > 0 ? (
        <View className="gap-2">
          <Text className="font-medium text-[13px] text-muted-foreground">مشخصه‌های پیشنهادی</Text>
          <View className="flex-row-reverse flex-wrap gap-2">
            {chips.map((suggestion) => (
              <Pressable
                key={suggestion.definitionId}
                accessibilityRole="button"
                accessibilityLabel={`افزودن ${suggestion.label}`}
                onPress={() => draft.addSuggestion(suggestion)}
                className="min-h-11 flex-row-reverse items-center gap-1.5 rounded-full bg-accent-soft px-3.5 active:opacity-70"
              >
                <Icon as={Plus} size={ICON_SIZE.xs} color="accentSoftForeground" />
                <Text className="font-medium text-[13px] text-accent-soft-foreground">
                  {suggestion.label}
                </Text>
              </Pressable>
            ))}
          </View>
        </View>
      ) : null}
      {definitions.isLoading && rows.length === 0 ? (
        <ActivityIndicator size="small" color={colors.accent} />
      ) : null}
    </AppSheet>
  );
}

/**
 * The list is undefined until the first load has finished, and the default turns that into an
 * empty one. Loading must therefore be checked first, or the picker would say that no labels exist
 * while they are still on their way. The two notices use values that cannot equal a numeric id. A
 * label with a `usageCount` of 0 gets no description, and one with 3 says that three products use
 * it.
 */
function definitionItems(definitions: readonly SpecDefinition[] = [], isLoading: boolean): SelectOrAddItem[] {
  if (isLoading) return [{ value: "__loading__", label: "در حال بارگذاری…" }];
  if (definitions.length === 0) return [{ value: "__empty__", label: "هنوز مشخصه‌ای ثبت نشده است" }];
  return definitions.map(({ id, label, usageCount }) => ({
    value: String(id),
    label,
    description: usageCount > 0 ? `در ${faNumber(usageCount)} محصول استفاده شده` : undefined,
  }));
}
