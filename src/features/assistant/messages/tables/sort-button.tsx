import ArrowUpDown from "lucide-react-native/icons/arrow-up-down";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronUp from "lucide-react-native/icons/chevron-up";
import { Pressable, View } from "react-native";
import { Icon } from "@/ui/icon";
import type { TableSort } from "./table-rows";

const STATES = {
  none: { icon: ArrowUpDown, label: "مرتب‌سازی" },
  asc: { icon: ChevronUp, label: "مرتب‌شده صعودی" },
  desc: { icon: ChevronDown, label: "مرتب‌شده نزولی" },
};

type SortButtonProps = { title: string; direction: TableSort["direction"] | null; onPress: () => void };

export function SortButton({ title, direction, onPress }: SortButtonProps) {
  const { icon, label } = STATES[direction ?? "none"];
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${label} ${title}`.trim()}
      onPress={onPress}
      className="-m-2 size-10 items-center justify-center active:opacity-60"
    >
      <View className="size-6 items-center justify-center rounded-full bg-surface-secondary">
        <Icon as={icon} size={12} color={direction ? "accent" : "mutedForeground"} />
      </View>
    </Pressable>
  );
}
