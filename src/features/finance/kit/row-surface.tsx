import type { ComponentProps, ReactNode } from "react";
import { View } from "react-native";
import { AnimatedPressable } from "@/ui/animated-pressable";

type RowSurfaceProps = Omit<ComponentProps<typeof AnimatedPressable>, "onPress" | "children"> & {
  onPress?: () => void;
  children: ReactNode;
};

/** The container of a row or card: a button if `onPress` is set, else a plain view. */
export function RowSurface({ onPress, className, style, children, ...button }: RowSurfaceProps) {
  if (!onPress) {
    return (
      <View className={className} style={style}>
        {children}
      </View>
    );
  }
  return (
    <AnimatedPressable
      accessibilityRole="button"
      pressedScale={0.99}
      {...button}
      onPress={() => onPress()}
      className={className}
      style={style}
    >
      {children}
    </AnimatedPressable>
  );
}
