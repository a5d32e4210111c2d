/*
 * Shows the attribute keys as chips and, below them, a card of value chips for each chosen key.
 * The parent owns the selection: a press or an addition builds a new `dimensions` array and passes
 * it to `onChange`, and the cards report through `setValues`. The lists from the query hooks are
 * merged with the selection, so chosen entries that the server does not list still appear.
 * Handlers that may finish after a request read the selection from refs, which layout effects keep
 * up to date.
 */
import Check from "lucide-react-native/icons/check";
import { useLayoutEffect, useRef } from "react";
import { ActivityIndicator, Pressable, View } from "react-native";
import { searchKey } from "@/domain/text/search";
import { AlertLine } from "@/ui/alert-line";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import { useAttributeKeys, useAttributeValues, useCreateAttributeKey, useCreateAttributeValue } from "./api";
import { InlineAdd } from "./inline-add";
import { normalizeVariantSelectionValue as folded } from "./selection";
import type { AttributeKey, AttributeValue, VariantSelectionDimension, VariantSelectionValue } from "./types";

type VariantAttributeChipsProps = {
  dimensions: VariantSelectionDimension[];
  onChange: (dimensions: VariantSelectionDimension[]) => void;
  disabled?: boolean;
  /** Reports whether a text field contains a new key or value that is not added yet. */
  onTypingChange: (field: string, isTyping: boolean) => void;
};

/** Lets the user choose how a product's variants differ: first the attribute keys, then the values of each key. */
export function VariantAttributeChips({
  dimensions,
  onChange,
  disabled = false,
  onTypingChange,
}: VariantAttributeChipsProps) {
  const keys = useAttributeKeys();
  const createKey = useCreateAttributeKey();
  // The user may change the selection while a new key is being created, so add the key to the latest selection.
  const latest = useRef({ dimensions, onChange });
  // A key that is deselected and then chosen again gets its former values back.
  const memory = useRef(new Map<number, VariantSelectionDimension>());
  // Runs once the new props are committed, so `latest` matches the selection on screen. Entries
  // are never deleted from `memory`, so a deselected key stays there with its last values until
  // the component unmounts.
  useLayoutEffect(() => {
    latest.current = { dimensions, onChange };
    for (const dimension of dimensions) memory.current.set(dimension.attributeKeyId, dimension);
  }, [dimensions, onChange]);

  const entries = keyEntries(keys.data ?? [], dimensions);
  const isChosen = (list: VariantSelectionDimension[], id: number) =>
    list.some((one) => one.attributeKeyId === id);

  // Reads `latest` and not the props of its own render, because `addKey` may call it after waiting
  // for the server.
  const choose = ({ id, name, displayName }: AttributeKey) => {
    const { dimensions: chosen, onChange: report } = latest.current;
    // The key may have been chosen while the request was running. A second entry would give two
    // cards the same React key.
    if (isChosen(chosen, id)) return;
    const fresh = {
      attributeKeyId: id,
      attributeKeyName: name,
      attributeKeyDisplayName: displayName,
      values: [],
    };
    // If size was deselected with the values L and M, choosing it again restores both. A key
    // without a remembered entry starts with no values.
    report([...chosen, memory.current.get(id) ?? fresh]);
  };
  // Creates a key only if no entry matches the text by name or display name. If the creation
  // fails, the promise rejects before `choose` runs, so the selection stays as it was.
  const addKey = async (text: string) => {
    const wanted = searchKey(text);
    const known = entries.find((key) => [key.name, key.displayName ?? ""].map(searchKey).includes(wanted));
    choose(known ?? (await createKey.mutateAsync({ name: text })).payload);
  };
  // Replaces the values of one key and keeps the order of the keys. If that key was deselected in
  // the meantime, no entry matches and a late value is dropped.
  const setValues = (keyId: number, values: VariantSelectionValue[]) =>
    latest.current.onChange(
      latest.current.dimensions.map((one) => (one.attributeKeyId === keyId ? { ...one, values } : one)),
    );

  // `InlineAdd` stays disabled until the keys have loaded, because `addKey` can recognise an
  // existing key only in a loaded list. The empty text also waits for success, so that loading or
  // a failure does not look like an empty list.
  return (
    <View className="gap-3">
      <Text className="font-bold text-[15px]">ویژگی‌های تنوع</Text>
      <QueryNotice query={keys} />
      {entries.length === 0 && keys.isSuccess ? <EmptyLine text="ویژگی‌ای ثبت نشده است." /> : null}
      <View className="flex-row-reverse flex-wrap gap-2">
        {entries.map((key) => (
          <Chip
            key={key.id}
            label={key.displayName || key.name}
            selected={isChosen(dimensions, key.id)}
            disabled={disabled}
            onPress={() =>
              isChosen(dimensions, key.id)
                ? onChange(dimensions.filter((one) => one.attributeKeyId !== key.id))
                : choose(key)
            }
          />
        ))}
        <InlineAdd
          label="ویژگی جدید"
          disabled={disabled || !keys.isSuccess}
          onAdd={addKey}
          onTypingChange={onTypingChange}
        />
      </View>
      {dimensions.map((dimension) => (
        <DimensionValues
          key={dimension.attributeKeyId}
          dimension={dimension}
          disabled={disabled}
          onTypingChange={onTypingChange}
          onValuesChange={(values) => setValues(dimension.attributeKeyId, values)}
        />
      ))}
    </View>
  );
}

/** Returns the server's keys in their order, then the chosen keys that the server does not list. */
function keyEntries(keys: AttributeKey[], dimensions: VariantSelectionDimension[]): AttributeKey[] {
  const entries = new Map(keys.map((key) => [key.id, key]));
  // Setting an id that is already in the map keeps its place but takes the names from the
  // selection. With server keys 1 and 2 and chosen keys 2 and 9, the order is 1, 2, 9.
  for (const { attributeKeyId: id, attributeKeyName, attributeKeyDisplayName } of dimensions) {
    entries.set(id, { id, name: attributeKeyName, displayName: attributeKeyDisplayName });
  }
  return [...entries.values()];
}

type DimensionValuesProps = Required<Pick<VariantAttributeChipsProps, "disabled" | "onTypingChange">> & {
  dimension: VariantSelectionDimension;
  onValuesChange: (values: VariantSelectionValue[]) => void;
};

function DimensionValues({ dimension, disabled, onTypingChange, onValuesChange }: DimensionValuesProps) {
  const { attributeKeyId: keyId, attributeKeyName, attributeKeyDisplayName, values } = dimension;
  const list = useAttributeValues(keyId);
  const createValue = useCreateAttributeValue();
  // Lets a value from a slow request join the current values, not those from when the request
  // began.
  const latest = useRef({ values, onValuesChange });
  useLayoutEffect(() => {
    latest.current = { values, onValuesChange };
  }, [values, onValuesChange]);

  const entries = valueEntries(list.data ?? [], values);
  // Ignores case and extra spaces, so a chosen "l " marks the server's "L" as selected.
  const has = (chosen: VariantSelectionValue[], text: string) =>
    chosen.some((one) => folded(one.value) === folded(text));

  // Picks out two fields, because entries passed in from the chips also carry a `label` that does
  // not belong in the selection.
  const add = ({ value, attributeValueId }: VariantSelectionValue) => {
    const { values: chosen, onValuesChange: report } = latest.current;
    if (!has(chosen, value)) report([...chosen, { value, attributeValueId }]);
  };
  const addValue = async (text: string) => {
    const wanted = searchKey(text);
    // Searches all values before any label. Given an entry with value "a" and label "b", and a
    // later one with value "b", the text "b" finds the later one.
    const known =
      entries.find((entry) => searchKey(entry.value) === wanted) ??
      entries.find((entry) => searchKey(entry.label) === wanted);
    if (known) return add(known);
    const { payload } = await createValue.mutateAsync({ keyId, value: text });
    add({ value: payload.value, attributeValueId: payload.id });
  };

  // Each card passes its key id as `field`, to tell its input apart from those of the other cards.
  // Deselecting a chip removes every chosen spelling that folds to the same text.
  return (
    <View className="gap-3 rounded-2xl border border-border bg-surface p-3">
      <Text accessibilityLiveRegion="polite" numberOfLines={1} className="font-medium">
        {attributeKeyDisplayName || attributeKeyName}
        {values.length === 0 ? (
          <Text className="text-[12px] text-muted-foreground"> (حداقل یک مقدار انتخاب کنید)</Text>
        ) : null}
      </Text>
      <QueryNotice query={list} />
      {entries.length === 0 && list.isSuccess ? <EmptyLine text="مقداری ثبت نشده است." /> : null}
      <View className="flex-row-reverse flex-wrap gap-2">
        {entries.map((entry) => (
          <Chip
            key={folded(entry.value)}
            label={entry.label}
            selected={has(values, entry.value)}
            disabled={disabled}
            onPress={() =>
              has(values, entry.value)
                ? onValuesChange(values.filter((one) => folded(one.value) !== folded(entry.value)))
                : add(entry)
            }
          />
        ))}
        <InlineAdd
          label="مقدار جدید"
          field={`${keyId}`}
          disabled={disabled || !list.isSuccess}
          onAdd={addValue}
          onTypingChange={onTypingChange}
        />
      </View>
    </View>
  );
}

/** Returns one entry for each distinct value: the server's values, then the chosen values that it does not list. */
function valueEntries(listed: AttributeValue[], chosen: VariantSelectionValue[]) {
  // The first entry for each folded text wins, and listed values come first, so they keep their id
  // and display name. Listed "L" with chosen "l" and "XL" gives two entries, "L" and "XL".
  const entries = new Map<string, VariantSelectionValue & { label: string }>();
  const all = [
    ...listed.map(({ id, value, displayName }) => ({
      value,
      attributeValueId: id,
      label: displayName || value,
    })),
    ...chosen.map((one) => ({ ...one, label: one.value })),
  ];
  for (const entry of all) {
    if (!entries.has(folded(entry.value))) entries.set(folded(entry.value), entry);
  }
  return [...entries.values()];
}

type ChipProps = { label: string; selected: boolean; disabled: boolean; onPress: () => void };

/**
 * Has the checkbox role because several keys, and several values of a key, can be selected
 * together.
 */
function Chip({ label, selected, disabled, onPress }: ChipProps) {
  return (
    <Pressable
      role="checkbox"
      aria-label={label}
      aria-checked={selected}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={withSelection(onPress)}
      className={cn(
        "min-h-11 min-w-11 max-w-full flex-row-reverse items-center justify-center gap-1.5 rounded-full border px-4 active:opacity-70",
        selected ? "border-accent bg-accent-soft" : "border-border bg-surface",
        disabled && "opacity-50",
      )}
    >
      {selected ? <Icon as={Check} size={ICON_SIZE.xs} color="accentSoftForeground" /> : null}
      <Text numberOfLines={1} className={cn("shrink", selected && "font-medium text-accent-soft-foreground")}>
        {label}
      </Text>
    </Pressable>
  );
}

type Query = { isLoading: boolean; isError: boolean; refetch: () => unknown };

/**
 * Shows a spinner while the list loads and a retry link if loading failed. Otherwise it renders
 * nothing, and the caller handles an empty list.
 */
function QueryNotice({ query }: { query: Query }) {
  const { colors } = useTheme();
  if (query.isLoading) {
    return <ActivityIndicator accessibilityLabel="در حال بارگذاری" color={colors.accent} />;
  }
  if (!query.isError) return null;
  return (
    <View className="flex-row-reverse items-center justify-between">
      <AlertLine text="دریافت فهرست انجام نشد." />
      <TextLink label="تلاش دوباره" onPress={() => query.refetch()} />
    </View>
  );
}

const EmptyLine = ({ text }: { text: string }) => (
  <Text className="text-[13px] text-muted-foreground">{text}</Text>
);
