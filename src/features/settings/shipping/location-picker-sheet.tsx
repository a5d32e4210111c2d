/*
 * Shows a sheet with a search field above the names that match it, either provinces or the cities
 * of one province. The outer component owns the closing: a name from the list and a city added by
 * hand reach the same handler, which reports the name and then closes the sheet. The inner
 * component holds the search text and derives the list from it at each render. Names are compared
 * by their `searchKey`, not letter by letter.
 */
import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import Check from "lucide-react-native/icons/check";
import Plus from "lucide-react-native/icons/plus";
import { useDeferredValue, useEffect, useRef, useState } from "react";
import { Pressable, type TextInput, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { searchCities, searchProvinces } from "@/domain/places/location-search";
import { searchKey } from "@/domain/text/search";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetSearch } from "@/ui/sheet/sheet-search";
import { Text } from "@/ui/text";
import { Divider } from "../kit/card";

const FOCUS_PAUSE_MS = 220;

/**
 * The keys also define the type of `mode`. A kind added here would be accepted as a mode, but the
 * picker would list cities for it, since it tests only for "province".
 */
const WORDS = {
  province: { title: "انتخاب استان", search: "جستجوی استان", empty: "استانی یافت نشد" },
  city: { title: "انتخاب شهر", search: "جستجوی شهر", empty: "شهری یافت نشد" },
};

type LocationPickerProps = {
  mode: keyof typeof WORDS;
  /** The province whose cities are listed if `mode` is "city". */
  province: string;
  value: string;
  /**
   * Gets a name from the list or, for a city, whatever the user typed, so the receiver cannot rely
   * on the city being a known one.
   */
  onSelect: (name: string) => void;
};

type LocationPickerSheetProps = LocationPickerProps & {
  isOpen: boolean;
  onOpenChange: (open: boolean) => void;
};

/** Lets the user pick a province, or a city in `province`. A city that is not in the list can be added as typed. */
export function LocationPickerSheet({ isOpen, onOpenChange, onSelect, ...picker }: LocationPickerSheetProps) {
  const close = () => onOpenChange(false);
  // `scrolls={false}` leaves the scrolling to the list inside. Within another vertical scroll
  // view, the list could no longer limit itself to drawing the rows near the visible part.
  return (
    <AppSheet isOpen={isOpen} onClose={close} title={WORDS[picker.mode].title} scrolls={false}>
      <LocationPicker
        {...picker}
        onSelect={(name) => {
          haptic.selection();
          onSelect(name);
          close();
        }}
      />
    </AppSheet>
  );
}

function LocationPicker({ mode, province, value, onSelect }: LocationPickerProps) {
  const words = WORDS[mode];
  // Added to the padding at the end of the list, so that the last name can be scrolled clear of
  // the system's bar at the bottom.
  const bottomInset = useSafeAreaInsets().bottom;
  const [text, setText] = useState("");
  const search = useRef<TextInput>(null);
  useEffect(() => {
    // Focus only after the sheet has opened, because a keyboard that appears earlier would make the sheet jump.
    const timer = setTimeout(() => search.current?.focus(), FOCUS_PAUSE_MS);
    // Cancels the focus if the picker is unmounted before the pause is over.
    return () => clearTimeout(timer);
  }, []);

  // The field follows each keystroke at once, while the search may run a little later, so a long
  // list does not hold up typing.
  const query = useDeferredValue(text);
  const names =
    mode === "province" ? searchProvinces(query).map(({ name }) => name) : searchCities({ province, query });
  // Taken from `text` and not from the deferred `query`, so the name that gets added is what the
  // field shows at that moment.
  const typed = text.trim();
  // Compared by key, so a saved name whose spelling differs only in ways that `searchKey` ignores
  // still gets its tick.
  const chosen = searchKey(value);
  // Only a match with a whole name counts. If the list shows "Karaj", typing "Karaj" hides the row
  // for adding, while "Kar" leaves it visible above the list.
  const isKnown = names.some((name) => searchKey(name) === searchKey(typed));
  const canAdd = mode === "city" && typed !== "" && !isKnown;
  // When a city can be added, the text for an empty list is left out, since the add row is already
  // the answer. Persisting handled taps lets the first tap on a name select it while the keyboard
  // is open. The names serve as list keys, so they must be unique.
  return (
    <View className="flex-1">
      <SheetSearch
        ref={search}
        value={text}
        onChange={setText}
        placeholder={words.search}
        accessibilityLabel={words.search}
      />
      {canAdd ? <AddRow name={typed} onPress={() => onSelect(typed)} /> : null}
      <BottomSheetFlatList
        data={names}
        keyExtractor={(name) => name}
        renderItem={({ item }) => (
          <NameRow name={item} isSelected={searchKey(item) === chosen} onPress={() => onSelect(item)} />
        )}
        ItemSeparatorComponent={Divider}
        ListEmptyComponent={
          canAdd ? null : <Text className="py-10 text-center text-muted-foreground">{words.empty}</Text>
        }
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={{ paddingHorizontal: 20, paddingBottom: bottomInset + 16 }}
      />
    </View>
  );
}

/**
 * `name` arrives trimmed and not empty, because `canAdd` has checked it.
 */
function AddRow({ name, onPress }: { name: string; onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`افزودن ${name}`}
      onPress={onPress}
      className="min-h-12 flex-row-reverse items-center gap-2 px-5 active:opacity-60"
    >
      <Icon as={Plus} size={ICON_SIZE.sm} color="link" />
      <Text numberOfLines={1} className="min-w-0 flex-1 font-medium text-link">
        {`افزودن «${name}»`}
      </Text>
    </Pressable>
  );
}

type NameRowProps = { name: string; isSelected: boolean; onPress: () => void };

function NameRow({ name, isSelected, onPress }: NameRowProps) {
  // The choice is marked by colour and a tick, and by `aria-selected` for screen readers.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={name}
      aria-selected={isSelected}
      onPress={onPress}
      className="min-h-12 flex-row-reverse items-center justify-between gap-3 active:opacity-60"
    >
      <Text numberOfLines={1} className={isSelected ? "shrink font-medium text-link" : "shrink"}>
        {name}
      </Text>
      {isSelected ? <Icon as={Check} size={ICON_SIZE.sm} color="link" /> : null}
    </Pressable>
  );
}
