/*
 * Provides the building blocks of the home sections: a header with an optional link, a bordered
 * card and a thin separator. A section hands its `action` to the link unchanged, which is why both
 * use the same props type.
 */
import type { ReactNode } from "react";
import { Pressable, View } from "react-native";
import { withImpact } from "@/ui/haptic";
import { Text } from "@/ui/text";

type LinkProps = { label: string; accessibilityLabel?: string; onPress: () => void };

/** A button that looks like a link. */
export function LinkText({ label, accessibilityLabel = label, onPress }: LinkProps) {
  // The negative margins enlarge the touch area without taking up room. In the default scale the
  // height is at least 40, and the margins take back 10 above and 10 below, so the layout counts
  // only 20.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      onPress={withImpact(onPress)}
      className="-mx-2 -my-2.5 min-h-10 min-w-10 items-center justify-center px-2 active:opacity-60"
    >
      <Text className="font-num-medium text-[13px] text-link">{label}</Text>
    </Pressable>
  );
}

type HomeSectionProps = { title: string; action?: LinkProps; children: ReactNode };

export function HomeSection({ title, action, children }: HomeSectionProps) {
  return (
    <View className="gap-2.5">
      <View className="flex-row-reverse items-center justify-between gap-3 px-1">
        <Text accessibilityRole="header" className="shrink font-bold text-[15px]">
          {title}
        </Text>
        {action ? <LinkText {...action} /> : null}
      </View>
      {children}
    </View>
  );
}

export function HomeCard({ children }: { children: ReactNode }) {
  // Clipping keeps the children's backgrounds inside the rounded corners.
  return <View className="overflow-hidden rounded-2xl border border-border bg-surface">{children}</View>;
}

export const Hairline = () => <View className="mx-4 h-px bg-separator" />;
