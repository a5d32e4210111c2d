/*
 * Puts a title, announced as a header by screen readers, above its children with equal gaps
 * between them.
 */
import type { ReactNode } from "react";
import { View } from "react-native";
import { Text } from "@/ui/text";

export function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View className="gap-2.5">
      <Text accessibilityRole="header" className="px-1 font-medium text-[13px] text-muted-foreground">
        {title}
      </Text>
      {children}
    </View>
  );
}
