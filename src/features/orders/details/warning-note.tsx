/*
 * Shows a short warning beside a triangle icon, with box, icon and text in the colours of the
 * "warning" chip tone; `shrink` makes long text wrap instead of running out of the box.
 */
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { useChipTone } from "@/ui/list/status-chip";
import { Text } from "@/ui/text";

export function WarningNote({ text }: { text: string }) {
  const { fill, ink } = useChipTone("warning");
  return (
    <View
      className="flex-row-reverse items-center gap-2 rounded-xl px-3 py-2"
      style={{ backgroundColor: fill }}
    >
      <Icon as={TriangleAlert} size={ICON_SIZE.sm} color={ink} />
      <Text className="shrink text-[12px]" style={{ color: ink }}>
        {text}
      </Text>
    </View>
  );
}
