/*
 * Lays out tool buttons in a row that scrolls sideways. The caller supplies the icons, labels and
 * handlers; the row keeps no state.
 */
import type { ComponentType } from "react";
import { Pressable, View } from "react-native";
import { SideScroll } from "@/ui/side-scroll";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { ToolIconProps } from "./tool-icons";

export type StudioTool = {
  /**
   * Must be unique within the row. It is split off before the rest is spread, because React uses
   * it itself and does not pass it on as a prop.
   */
  key: string;
  label: string;
  icon: ComponentType<ToolIconProps>;
  /** Shown as unavailable. A tap still calls `onPress`, which usually shows the reason. */
  dimmed?: boolean;
  onPress: () => void;
};

export function StudioToolsRow({ tools }: { tools: readonly StudioTool[] }) {
  return (
    <SideScroll gap={4} inset={8}>
      {tools.map(({ key, ...tool }) => (
        <ToolButton key={key} {...tool} />
      ))}
    </SideScroll>
  );
}

/**
 * `dimmed` takes precedence over the pressed state: a dimmed button stays at 0.45 opacity under
 * the finger, while another drops to 0.6.
 */
function ToolButton({ label, icon: Drawing, dimmed = false, onPress }: Omit<StudioTool, "key">) {
  const { colors } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-disabled={dimmed}
      onPress={onPress}
      className="w-[76px] items-center gap-1.5 py-1"
      style={({ pressed }) => ({ opacity: dimmed ? 0.45 : pressed ? 0.6 : 1 })}
    >
      <View className="h-11 w-11 items-center justify-center">
        <Drawing size={32} color={colors.foreground} />
      </View>
      <Text numberOfLines={2} className="text-center text-[12px] leading-[18px] text-muted-foreground">
        {label}
      </Text>
    </Pressable>
  );
}
