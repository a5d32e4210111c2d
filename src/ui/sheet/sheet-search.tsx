import CircleX from "lucide-react-native/icons/circle-x";
import Search from "lucide-react-native/icons/search";
import type { Ref } from "react";
import { Pressable, type TextInput, View } from "react-native";
import { ICON_SIZE, Icon } from "../icon";
import { SheetInput } from "./sheet-input";

type SheetSearchProps = {
  ref?: Ref<TextInput>;
  value: string;
  onChange: (text: string) => void;
  placeholder: string;
  accessibilityLabel: string;
};

/** The search box above the list of a sheet. */
export function SheetSearch({ value, onChange, ...labels }: SheetSearchProps) {
  return (
    <View className="justify-center px-5 pb-2">
      <SheetInput
        {...labels}
        value={value}
        onChangeText={onChange}
        returnKeyType="search"
        style={{ paddingHorizontal: 40 }}
      />
      <View pointerEvents="none" className="absolute top-3 right-8">
        <Icon as={Search} size={ICON_SIZE.sm} color="mutedForeground" />
      </View>
      {value ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="پاک کردن جستجو"
          hitSlop={12}
          onPress={() => onChange("")}
          className="absolute top-3 left-8 active:opacity-70"
        >
          <Icon as={CircleX} size={ICON_SIZE.sm} color="mutedForeground" />
        </Pressable>
      ) : null}
    </View>
  );
}
