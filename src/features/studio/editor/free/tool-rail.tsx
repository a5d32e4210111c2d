/*
 * Shows the editor's tools as a row of tiles that scrolls sideways, and reports taps to the
 * parent. The parent owns the selection: a tap calls `onSelect`, and the highlight moves only when
 * a new `selectedMode` comes back. Each tile keeps two animated values of its own, one for the
 * selected colours and one for the press scale.
 */
import { useEffect } from "react";
import { Pressable, View } from "react-native";
import Animated, {
  interpolateColor,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
} from "react-native-reanimated";
import type { StudioOperationType } from "@/domain/studio/operations";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { SideScroll } from "@/ui/side-scroll";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";

/**
 * `disabled` and `selectable` only affect the look here: either one can dim the tile, which still
 * takes taps. `comingSoon` adds the badge and extends the spoken label, but does not dim the tile
 * by itself.
 */
export type StudioRailTool = {
  value: StudioOperationType;
  label: string;
  icon: IconComponent;
  disabled: boolean;
  selectable: boolean;
  comingSoon: boolean;
};

type StudioToolRailProps = {
  tools: readonly StudioRailTool[];
  selectedMode: StudioOperationType;
  /** Also called for a tool that cannot be used, so that the screen can say why. */
  onSelect: (tool: StudioRailTool) => void;
  /**
   * Blocks taps on the whole rail, unlike the `disabled` flag of a single tool. It does not dim
   * the tiles.
   */
  disabled?: boolean;
};

export function StudioToolRail({ tools, selectedMode, onSelect, disabled = false }: StudioToolRailProps) {
  return (
    <View className="pt-1.5 pb-3">
      <SideScroll>
        {tools.map((tool) => (
          <RailTile
            key={tool.value}
            tool={tool}
            selected={tool.value === selectedMode}
            disabled={disabled}
            onPress={() => onSelect(tool)}
          />
        ))}
      </SideScroll>
    </View>
  );
}

type RailTileProps = { tool: StudioRailTool; selected: boolean; disabled: boolean; onPress: () => void };

/**
 * Shared by press and release, so both movements feel alike.
 */
const SPRING = { damping: 18, stiffness: 320 };

function RailTile({ tool, selected, disabled, onPress }: RailTileProps) {
  const { colors } = useTheme();
  // Runs from 0 (not selected) to 1 (selected). It starts at the current state, so the tile that
  // is selected on the first render has its colours at once instead of fading in.
  const chosen = useSharedValue(selected ? 1 : 0);
  // Scale of the square: a press shrinks it to 0.94, so 60 px looks like 56.4 px, and release
  // brings it back to 1. The label below keeps its size.
  const size = useSharedValue(1);
  useEffect(() => {
    chosen.set(withTiming(selected ? 1 : 0, { duration: MOTION_TIMING.micro, easing: BRAND_EASING }));
  }, [chosen, selected]);
  // Taken out of `colors` so that the animated style below captures three plain values and not the
  // whole theme object.
  const { surface, border, accent } = colors;
  // Halfway through the change, at 0.5, both colours are midway between their two ends. At 1 the
  // fill and the border are both `accent`, so the border blends in. The icon colour is not
  // animated and switches at once with `selected`.
  const look = useAnimatedStyle(() => ({
    backgroundColor: interpolateColor(chosen.get(), [0, 1], [surface, accent]),
    borderColor: interpolateColor(chosen.get(), [0, 1], [border, accent]),
    transform: [{ scale: size.get() }],
  }));
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={tool.comingSoon ? `${tool.label}، به‌زودی` : tool.label}
      aria-selected={selected}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      onPressIn={() => size.set(withSpring(0.94, SPRING))}
      onPressOut={() => size.set(withSpring(1, SPRING))}
      className="min-w-16 items-center gap-1 pt-1.5"
      style={{ opacity: tool.disabled || !tool.selectable ? 0.45 : 1 }}
    >
      <Animated.View
        className="h-[60px] w-[60px] items-center justify-center rounded-2xl border"
        style={look}
      >
        <Icon as={tool.icon} size={ICON_SIZE.lg} color={selected ? "accentForeground" : "mutedForeground"} />
        {tool.comingSoon ? (
          <View className="absolute -top-[5px] -left-[5px] rounded-full bg-surface-tertiary px-1.5 py-px">
            <Text className="text-[10px]">به‌زودی</Text>
          </View>
        ) : null}
      </Animated.View>
      <Text
        numberOfLines={1}
        className={cn(
          "max-w-[76px] text-center text-[11px]",
          selected ? "font-medium" : "text-muted-foreground",
        )}
      >
        {tool.label}
      </Text>
    </Pressable>
  );
}
