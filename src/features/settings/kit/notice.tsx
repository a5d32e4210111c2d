/*
 * Shows a tinted box with a warning icon and a text, which Android screen readers announce when it
 * changes.
 */
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

/**
 * Each tone also names two theme colours: "danger" reads `danger` and `dangerText`. The background
 * appends the alpha `1F` (31/255, about 12%), which needs a six-digit hex colour.
 */
type NoticeProps = { tone: "warning" | "danger"; text: string };

/** A warning or an error about the settings next to it. */
export function Notice({ tone, text }: NoticeProps) {
  const { colors } = useTheme();
  return (
    <View
      accessibilityLiveRegion="polite"
      className="flex-row-reverse items-start gap-2 rounded-xl px-3 py-2.5"
      style={{ backgroundColor: `${colors[tone]}1F` }}
    >
      <View className="pt-0.5">
        <Icon as={TriangleAlert} size={ICON_SIZE.sm} color={`${tone}Text`} />
      </View>
      <Text className="min-w-0 flex-1 font-num text-[12px]" style={{ color: colors[`${tone}Text`] }}>
        {text}
      </Text>
    </View>
  );
}
