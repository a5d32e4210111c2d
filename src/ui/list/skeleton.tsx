/*
 * Provides the parts for custom loading placeholders: a group that carries the spoken label, and
 * bars in the theme's color to arrange inside it.
 */
import { Skeleton } from "heroui-native/skeleton";
import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "../cn";
import { useTheme } from "../theme/use-theme";

type LoadingGroupProps = { label: string; className?: string; children: ReactNode };

/** Groups the placeholder shapes of loading content, so that a screen reader announces only `label`. */
export function LoadingGroup({ label, className, children }: LoadingGroupProps) {
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={label}
      aria-busy
      className={className}
    >
      {children}
    </View>
  );
}

/**
 * Has no size of its own, so `className` must set the height and, where the parent does not
 * stretch it, the width.
 */
export function Bar({ className }: { className: string }) {
  const { colors } = useTheme();
  return <Skeleton style={{ backgroundColor: colors.surface3 }} className={cn("rounded-md", className)} />;
}
