/*
 * Gives the brand settings a common look: a titled card and small muted text for hints.
 */
import type { ReactNode } from "react";
import { View } from "react-native";
import { Text } from "@/ui/text";

export function BrandCard({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View className="gap-3 rounded-2xl border border-border bg-surface p-4">
      <Text accessibilityRole="header" className="font-bold text-[15px]">
        {title}
      </Text>
      {children}
    </View>
  );
}

/**
 * Takes a plain string as its child, so a hint can't contain other elements.
 */
export const BrandHint = ({ children }: { children: string }) => (
  <Text className="text-[12px] text-muted-foreground">{children}</Text>
);
