/*
 * Gives blocks a common look: a bordered card, and text styles for the title, hints and errors.
 * The parts are independent and hold no state, so a sheet can show a hint or an error without the
 * card.
 */
import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";

type BlockCardProps = {
  children: ReactNode;
  /** For blocks that the app cannot render, and for superseded blocks, such as skipped ones. */
  muted?: boolean;
};

export const BlockCard = ({ children, muted = false }: BlockCardProps) => (
  <View
    className={cn(
      "gap-3 rounded-2xl border border-border p-3.5",
      muted ? "bg-surface-secondary" : "bg-surface",
    )}
  >
    {children}
  </View>
);

export const BlockTitle = ({ children }: { children: string }) => (
  <Text accessibilityRole="header" className="font-bold text-[15px]">
    {children}
  </Text>
);

export const BlockHint = ({ children }: { children: string }) => (
  <Text className="text-[13px] text-muted-foreground">{children}</Text>
);

/**
 * Renders nothing for null, undefined or an empty string, so callers can pass the message without
 * checking it.
 */
export const BlockError = ({ message }: { message?: string | null }) =>
  message ? (
    <Text accessibilityRole="alert" className="text-[13px] text-warning-text">
      {message}
    </Text>
  ) : null;
