import type { ReactNode } from "react";
import { Pressable, View } from "react-native";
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

export const BrandHint = ({ children }: { children: string }) => (
  <Text className="text-[12px] text-muted-foreground">{children}</Text>
);

type PillButtonProps = { label: string; disabled?: boolean; onPress: () => void };

export function PillButton({ label, disabled = false, onPress }: PillButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      className="min-h-9 justify-center self-end rounded-full bg-accent-soft px-4 active:opacity-70"
      style={disabled && { opacity: 0.5 }}
    >
      <Text className="font-medium text-[13px] text-accent-soft-foreground">{label}</Text>
    </Pressable>
  );
}
