import { Switch } from "heroui-native/switch";
import type { ComponentProps } from "react";
import { Platform } from "react-native";
import { useTheme } from "../theme/use-theme";

const IS_BROWSER = Platform.OS === "web";

type AppSwitchProps = Omit<ComponentProps<typeof Switch>, "children" | "animation">;

/** On or off. The kit's own track can hardly be seen on a card while it is off. */
export function AppSwitch({ isSelected = false, ...props }: AppSwitchProps) {
  const { colors } = useTheme();
  return (
    <Switch
      // It is drawn smaller than a finger needs, and would cut off what a browser adds around it.
      hitSlop={8}
      style={{ overflow: "visible" }}
      {...props}
      isSelected={isSelected}
      animation={{ backgroundColor: { value: [colors.border, colors.accent] } }}
    >
      <Switch.Thumb
        // A browser does not know the edge by which the kit moves the thumb.
        isAnimatedStyleActive={!IS_BROWSER}
        // Bright in both states: a dark knob reads as "off".
        animation={{ backgroundColor: { value: ["white", "white"] } }}
        style={IS_BROWSER && { left: isSelected ? BROWSER_ON : BROWSER_OFF, backgroundColor: "white" }}
      />
    </Switch>
  );
}

const BROWSER_OFF = 2;
const BROWSER_ON = 18;
