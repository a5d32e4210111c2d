import Check from "lucide-react-native/icons/check";
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";

export const TickBox = ({ isOn }: { isOn: boolean }) => (
  <View
    className={cn(
      "size-6 items-center justify-center rounded-lg border",
      isOn ? "border-accent bg-accent" : "border-muted-foreground bg-surface",
    )}
  >
    {isOn ? <Icon as={Check} size={ICON_SIZE.xs} color="accentForeground" /> : null}
  </View>
);
