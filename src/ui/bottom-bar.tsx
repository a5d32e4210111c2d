import type { ReactNode } from "react";
import { StyleSheet, View, type ViewProps } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { cn } from "./cn";
import { useDoubleTapGuard } from "./use-double-tap-guard";

type BottomBarProps = Pick<ViewProps, "accessibilityLiveRegion"> & {
  /** For a bar that covers scrolling content: called with the bar's height, so that the content can end above it. */
  onMeasure?: (height: number) => void;
  className?: string;
  children: ReactNode;
};

/** The bar at the bottom of a screen, with the screen's main buttons. */
export function BottomBar({ onMeasure, className, children, ...props }: BottomBarProps) {
  const bottomInset = useSafeAreaInsets().bottom;
  const pointerEvents = useDoubleTapGuard();
  return (
    <View
      {...props}
      pointerEvents={pointerEvents}
      onLayout={onMeasure && (({ nativeEvent }) => onMeasure(nativeEvent.layout.height))}
      className={cn("border-border bg-background px-4 pt-3", className)}
      style={{ borderTopWidth: StyleSheet.hairlineWidth, paddingBottom: bottomInset + 12 }}
    >
      {children}
    </View>
  );
}
