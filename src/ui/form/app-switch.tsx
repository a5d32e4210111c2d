import { Switch } from "heroui-native/switch";
import type { ComponentProps } from "react";
import { Platform } from "react-native";
import { useTheme } from "../theme/use-theme";
import { closeKeyboard } from "./hand-scanner";

const IS_BROWSER = Platform.OS === "web";

type AppSwitchProps = Omit<ComponentProps<typeof Switch>, "children" | "animation">;

/** A switch with the app's colours: while off, HeroUI's own track is hardly visible on a card. */
export function AppSwitch({ isSelected = false, ...props }: AppSwitchProps) {
  const { colors } = useTheme();
  return (
    <Switch
      // The switch is too small to tap easily. In a browser the hit slop is a child element, which must not be clipped.
      hitSlop={8}
      style={{ overflow: "visible" }}
      // If the switch shows a field, the focused one would get the digits that are meant for it.
      onPress={closeKeyboard}
      {...props}
      isSelected={isSelected}
      animation={{ backgroundColor: { value: [colors.border, colors.accent] } }}
    >
      <Switch.Thumb
        // HeroUI moves the thumb by its `start` style, which has no effect in a browser.
        isAnimatedStyleActive={!IS_BROWSER}
        // Bright in both states: a dark thumb looks like "off".
        animation={{ backgroundColor: { value: ["white", "white"] } }}
        style={IS_BROWSER && { left: isSelected ? BROWSER_ON : BROWSER_OFF, backgroundColor: "white" }}
      />
    </Switch>
  );
}

const BROWSER_OFF = 2;
const BROWSER_ON = 18;
