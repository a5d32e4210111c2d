import { type ReactNode, useEffect, useState } from "react";
import { StyleSheet, View, type ViewProps } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { cn } from "./cn";

type BottomBarProps = Pick<ViewProps, "accessibilityLiveRegion"> & {
  /** For a bar over content that scrolls on below it: told the height, so that the content can end above the bar. */
  onMeasure?: (height: number) => void;
  className?: string;
  children: ReactNode;
};

/** More than lies between the taps of a double one. */
const DEAF_MS = 600;

/** At the foot of a screen: its next step. */
export function BottomBar({ onMeasure, className, children, ...props }: BottomBarProps) {
  const bottomInset = useSafeAreaInsets().bottom;
  // Where the last screen's button stood: a second tap on that one must not take this step too.
  const [isDeaf, setIsDeaf] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setIsDeaf(false), DEAF_MS);
    return () => clearTimeout(timer);
  }, []);
  return (
    <View
      {...props}
      pointerEvents={isDeaf ? "box-only" : "auto"}
      onLayout={onMeasure && (({ nativeEvent }) => onMeasure(nativeEvent.layout.height))}
      className={cn("border-border bg-background px-4 pt-3", className)}
      style={{ borderTopWidth: StyleSheet.hairlineWidth, paddingBottom: bottomInset + 12 }}
    >
      {children}
    </View>
  );
}
