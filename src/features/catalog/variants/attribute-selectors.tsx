/*
 * Renders two pickers: one for the attribute keys of a variant, the other for its value of a
 * single key. Both load their list through a query hook, show it in `SelectOrAdd` and report a
 * choice to the parent, which owns the selection. Both can also create a record through
 * `NameDialog`, and then select it from the server's reply without waiting for the user to pick
 * it. `useMayCreate` decides whether that entry is offered.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import Tag from "lucide-react-native/icons/tag";
import { useRef, useState } from "react";
import { Pressable, View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { faCount } from "@/domain/text/fa-count";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { SelectOrAdd } from "../product-form/select-or-add";
import { useAttributeKeys, useAttributeValues, useCreateAttributeKey, useCreateAttributeValue } from "./api";
import { NameDialog } from "./name-dialog";
import type { AttributeKey, AttributeValue } from "./types";

const WIDTH = 320;
/** A message in place of the items. Selecting it does nothing, since its `value` is not the id of a record. */
const notice = (value: "__loading__" | "__empty__", label: string) => [{ value, label }];
/**
 * Shown instead of the items while a list loads, in both selectors.
 */
const LOADING = notice("__loading__", "در حال بارگذاری...");

/**
 * Uses `||` and not `??`, so that an empty display name also falls back to the name.
 */
const labelOf = (key: AttributeKey) => key.displayName || key.name;

/**
 * If the permissions are unknown the answer is yes. Only a known lack of `products.attributes`
 * hides the entry for adding a record.
 */
function useMayCreate(): boolean {
  const { can, unknown } = usePermissions();
  return unknown || can("products.attributes");
}

/**
 * If `multiSelect` is false, each choice replaces the selection, so `onSelectionChange` gets an
 * array of exactly one key.
 */
type AttributeKeySelectorProps = {
  selectedKeys: AttributeKey[];
  onSelectionChange: (keys: AttributeKey[]) => void;
  multiSelect?: boolean;
  placeholder?: string;
};

/** Lets the user select or create the attribute keys that describe a variant, such as colour. */
export function AttributeKeySelector({
  selectedKeys,
  onSelectionChange,
  multiSelect = true,
  placeholder = "انتخاب ویژگی",
}: AttributeKeySelectorProps) {
  // The empty default lets the code below run before the list has arrived; `isLoading` then puts
  // the loading notice in place of the empty one.
  const { data: keys = [], isLoading } = useAttributeKeys();
  const createKey = useCreateAttributeKey();
  const mayCreate = useMayCreate();
  const [isNaming, setIsNaming] = useState(false);
  // After a lost reply, a retry must send the same `name`, so that the server does not create a second key.
  const unanswered = useRef<{ name: string; displayName: string }>(undefined);
  const hasSelection = selectedKeys.length > 0;
  // Without a selection the join gives an empty string, which `||` replaces with the placeholder.
  const shown = selectedKeys.map(labelOf).join("، ") || placeholder;
  // `SelectOrAdd` takes one current value. If several keys may be selected, or none is, no single
  // id fits, so a marker is passed that equals no item's value, with the text to show as its
  // label. The actual selection goes in through `selectedValues`.
  const current =
    hasSelection && !multiSelect
      ? { value: String(selectedKeys[0].id), label: labelOf(selectedKeys[0]) }
      : { value: "__multi__", label: shown };
  const listed = keys.map((key) => ({ value: String(key.id), label: labelOf(key) }));
  const items = listed.length > 0 ? listed : notice("__empty__", "هیچ ویژگی‌ای وجود ندارد");

  // With `multiSelect`, picking toggles a key. If 1 and 2 are selected, picking 2 leaves only 1,
  // and picking 3 gives 1, 2 and 3.
  const pick = (value: string) => {
    const key = keys.find((one) => String(one.id) === value);
    // The notices end here, since "__empty__" and "__loading__" equal no id.
    if (!key) return;
    if (!multiSelect) return onSelectionChange([key]);
    const others = selectedKeys.filter((one) => one.id !== key.id);
    // A shorter `others` means that the key was selected and has just been removed. Equal lengths
    // mean that it was not, so it is appended.
    onSelectionChange(others.length < selectedKeys.length ? others : [...selectedKeys, key]);
  };
  // If the request fails, `mutateAsync` throws to `NameDialog`, the selection stays as it was, and
  // `unanswered` keeps the name for the retry.
  const create = async (text: string) => {
    // The name is made only once per label. For "رنگ" `machineNameOf` uses the clock, so calling
    // it again on a retry would give a different name.
    if (unanswered.current?.displayName !== text) {
      unanswered.current = { name: machineNameOf(text), displayName: text };
    }
    const { payload } = await createKey.mutateAsync(unanswered.current);
    // Reached only after success, so the next creation works out its name afresh, even for the
    // same label.
    unanswered.current = undefined;
    const { id, name, displayName } = payload;
    // Picks the three fields, so that nothing else from the reply ends up in the parent's
    // selection.
    const key = { id, name, displayName };
    onSelectionChange(multiSelect ? [...selectedKeys, key] : [key]);
  };

  return (
    <>
      <SelectOrAdd
        width={WIDTH}
        placement="bottom"
        triggerVariant="unstyled"
        value={current}
        items={isLoading ? LOADING : items}
        selectedValues={selectedKeys.map((key) => String(key.id))}
        addLabel="افزودن ویژگی جدید"
        onValueChange={pick}
        onAddNew={mayCreate ? () => setIsNaming(true) : undefined}
      >
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`${placeholder}: ${current.label}`}
          className="min-h-12 flex-row-reverse items-center gap-2 rounded-xl border border-border bg-surface px-3 active:opacity-70"
        >
          <Icon as={Tag} size={ICON_SIZE.sm} color="mutedForeground" />
          <Text numberOfLines={1} className={cn("flex-1", !hasSelection && "text-muted-foreground")}>
            {current.label}
          </Text>
          {hasSelection ? (
            <View className="h-5 min-w-5 items-center justify-center rounded-full bg-accent px-1">
              <Text className="font-num-medium text-[11px] leading-[16px] text-accent-foreground">
                {faCount(selectedKeys.length)}
              </Text>
            </View>
          ) : null}
          <Icon as={ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
        </Pressable>
      </SelectOrAdd>
      <NameDialog
        isOpen={isNaming}
        title="ویژگی جدید"
        placeholder="نام ویژگی (مثلاً رنگ، سایز)"
        isBusy={createKey.isPending}
        onClose={() => setIsNaming(false)}
        onSubmit={create}
      />
    </>
  );
}

/** Turns a label into a Latin name. If no Latin letter or digit remains, as with "رنگ", the name is generated. */
export function machineNameOf(text: string): string {
  // "Screen Size" becomes "screen_size". Spaces are replaced before other characters are removed,
  // because the second pattern would delete them and join the words.
  const name = text
    .toLowerCase()
    .replace(/\s+/g, "_")
    .replace(/[^a-z0-9_]/g, "");
  // An underscore alone is not a name: a label of two Persian words leaves just "_", so the test
  // looks for any other character. "رنگ 2" leaves "_2", which is kept.
  return /[^_]/.test(name) ? name : `key_${Date.now()}`;
}

/**
 * `selectedValueId` identifies the value if it is set. `selectedValue` is its text, used for the
 * lookup if there is no id, and as the label if no listed value matches.
 */
type AttributeValueSelectorProps = {
  attributeKey: AttributeKey;
  selectedValue?: string;
  selectedValueId?: number;
  onValueSelect: (value: string, valueId?: number) => void;
  placeholder?: string;
};

/** Lets the user select or create the value that a variant has for an attribute key, such as "red" for colour. */
export function AttributeValueSelector({
  attributeKey,
  selectedValue,
  selectedValueId,
  onValueSelect,
  placeholder = "انتخاب مقدار",
}: AttributeValueSelectorProps) {
  // An unsaved key has the id 0, for which the hook fetches nothing. The list then stays empty and
  // the empty notice is shown.
  const { data: values = [], isLoading } = useAttributeValues(attributeKey.id);
  const createValue = useCreateAttributeValue();
  const mayCreate = useMayCreate();
  const [isNaming, setIsNaming] = useState(false);
  // The border below appends two hex digits of opacity to a theme colour, which works only if
  // these colours are written with six hex digits.
  const { colors, isDark } = useTheme();
  const keyLabel = labelOf(attributeKey);
  // The id takes precedence over the text. If the id is 7 and the text "red", a listed "red" with
  // the id 9 does not match.
  const current = values.find((one) =>
    selectedValueId ? one.id === selectedValueId : selectedValue && one.value === selectedValue,
  );
  // Until the list has loaded, or if the value is not in it, the variant's own text is shown, so
  // that a chosen value does not look like an empty one.
  const shown = current ? itemOf(current).label : selectedValue || placeholder;
  const items =
    values.length > 0 ? values.map(itemOf) : notice("__empty__", `هیچ مقداری برای ${keyLabel} وجود ندارد`);

  // Reports the text from the reply and not the typed one, so that text and id belong to the same
  // record.
  const create = async (text: string) => {
    const { payload } = await createValue.mutateAsync({ keyId: attributeKey.id, value: text });
    onValueSelect(payload.value, payload.id);
  };

  return (
    <View className="flex-1">
      <SelectOrAdd
        width={WIDTH}
        placement="bottom"
        triggerVariant="unstyled"
        value={{ value: current ? String(current.id) : "__placeholder__", label: shown }}
        items={isLoading ? LOADING : items}
        selectedValues={current ? [String(current.id)] : []}
        addLabel={`افزودن مقدار جدید برای ${keyLabel}`}
        onValueChange={(picked) => {
          // A notice matches no value, so picking one reports nothing.
          const value = values.find((one) => String(one.id) === picked);
          if (value) onValueSelect(value.value, value.id);
        }}
        onAddNew={mayCreate ? () => setIsNaming(true) : undefined}
      >
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`${keyLabel}: ${shown}`}
          className="min-h-[56px] flex-row-reverse items-center gap-2 rounded-xl border border-border bg-surface px-3 py-1.5 active:opacity-70"
          style={selectedValue ? { borderColor: `${isDark ? colors.link : colors.accent}50` } : undefined}
        >
          <View className="flex-1">
            <Text numberOfLines={1} className="text-[12px] leading-[18px] text-muted-foreground">
              {keyLabel}
            </Text>
            <Text
              numberOfLines={1}
              className={cn("leading-[22px]", !current && !selectedValue && "text-muted-foreground")}
            >
              {shown}
            </Text>
          </View>
          <Icon as={ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
        </Pressable>
      </SelectOrAdd>
      <NameDialog
        isOpen={isNaming}
        title={`مقدار جدید برای ${keyLabel}`}
        placeholder={`مقدار جدید برای ${keyLabel}…`}
        isBusy={createValue.isPending}
        onClose={() => setIsNaming(false)}
        onSubmit={create}
      />
    </View>
  );
}

/**
 * The raw value is added as a description only if it differs from the label: "red" with the
 * display name "قرمز" shows both, while "red" without one shows a single line. The selector calls
 * this only while rendering, so the `const` may stand below it.
 */
const itemOf = ({ id, value, displayName }: AttributeValue) => ({
  value: String(id),
  label: displayName || value,
  description: displayName && displayName !== value ? value : undefined,
});
