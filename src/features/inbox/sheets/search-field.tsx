import Search from "lucide-react-native/icons/search";
import { ActivityIndicator, View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type SearchFieldProps = {
  value: string;
  onChange: (text: string) => void;
  placeholder: string;
  accessibilityLabel: string;
  isBusy: boolean;
};

/** The search field above a sheet's list. It shows a spinner while results are loading. */
export function SearchField({ value, onChange, isBusy, ...labels }: SearchFieldProps) {
  const { colors } = useTheme();
  return (
    <View className="justify-center px-5 pb-3">
      <SheetInput
        {...labels}
        value={value}
        onChangeText={onChange}
        autoCorrect={false}
        autoCapitalize="none"
        returnKeyType="search"
        style={{ paddingHorizontal: 40 }}
      />
      <View pointerEvents="none" className="absolute top-3.5 right-8">
        <Icon as={Search} size={ICON_SIZE.sm} color="mutedForeground" />
      </View>
      {isBusy ? (
        <View pointerEvents="none" className="absolute top-3 left-8">
          <ActivityIndicator size="small" color={colors.link} />
        </View>
      ) : null}
    </View>
  );
}

/** Shown in place of an empty list: a spinner while the list is loading, else the text. */
export function ListNote({ isPending, text }: { isPending: boolean; text: string }) {
  const { colors } = useTheme();
  return (
    <View className="items-center py-8">
      {isPending ? (
        <ActivityIndicator color={colors.link} />
      ) : (
        <Text className="text-center text-muted-foreground">{text}</Text>
      )}
    </View>
  );
}
