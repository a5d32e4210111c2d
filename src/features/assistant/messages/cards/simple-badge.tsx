/*
 * Shows a short text in a small bordered box, cut off after one line, with colors chosen by
 * variant.
 */
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";

/**
 * The keys are also the allowed values of `variant`, so a new entry here extends the props. An
 * empty `label` leaves the text color to `Text`.
 */
const LOOK = {
  default: { box: "border-border bg-surface-secondary", label: "" },
  secondary: { box: "border-border bg-surface-secondary", label: "" },
  outline: { box: "border-border", label: "" },
  destructive: { box: "border-danger bg-danger/10", label: "text-danger" },
  accent: { box: "border-accent bg-accent-soft", label: "text-accent-soft-foreground" },
};

type SimpleBadgeProps = { variant?: keyof typeof LOOK; children: string };

export const SimpleBadge = ({ variant = "default", children }: SimpleBadgeProps) => (
  <View className={cn("max-w-full rounded-md border px-2 py-0.5", LOOK[variant].box)}>
    <Text numberOfLines={1} className={cn("text-[12px] leading-[18px]", LOOK[variant].label)}>
      {children}
    </Text>
  </View>
);
