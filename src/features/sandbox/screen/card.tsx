/*
 * Holds the building blocks that give the cards of the sandbox screen a common look. They keep no
 * state: the caller passes the tone, the content and the handlers.
 */
import type { ReactNode } from "react";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { withImpact } from "@/ui/haptic";
import { Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";

/**
 * The keys are also the allowed values of `tone`, so a new tone needs only an entry here. The
 * class names are written out in full because Tailwind finds classes by scanning the source text
 * and would miss a name put together from parts.
 */
const BORDER = { plain: "border-border", sandbox: "border-warning", danger: "border-danger" };

type CardProps = { tone?: keyof typeof BORDER; children: ReactNode };

export const Card = ({ tone = "plain", children }: CardProps) => (
  <View className={cn("gap-3 rounded-2xl border bg-surface p-4", BORDER[tone])}>{children}</View>
);

type CardTitleProps = { icon?: IconComponent; color?: "foreground" | "warningText"; children: string };

/**
 * `shrink` on both the row and the text lets a long title wrap beside another control, such as the
 * close button in `ResetCard`. `color` goes to the icon as it is, but the text gets a class only
 * for `warningText`.
 */
export const CardTitle = ({ icon, color = "foreground", children }: CardTitleProps) => (
  <View className="shrink flex-row-reverse items-center gap-2">
    {icon ? <Icon as={icon} size={18} color={color} /> : null}
    <Text
      accessibilityRole="header"
      className={cn("shrink font-bold text-[15px]", color === "warningText" && "text-warning-text")}
    >
      {children}
    </Text>
  </View>
);

/** An error text inside a `Card`, such as the reason why a request failed. */
export const CardError = ({ children }: { children: string }) => (
  <Text accessibilityRole="alert" className="text-[13px] text-danger-text">
    {children}
  </Text>
);

type LinkRowProps = { icon: IconComponent; label: string; onPress: () => void };

/**
 * `withImpact` is applied here, so callers pass a plain `onPress`.
 */
export const LinkRow = ({ icon, label, onPress }: LinkRowProps) => (
  <Pressable
    accessibilityRole="link"
    accessibilityLabel={label}
    onPress={withImpact(onPress)}
    className="min-h-11 flex-row-reverse items-center justify-center gap-2 active:opacity-70"
  >
    <Icon as={icon} size={16} color="link" />
    <Text className="font-medium text-link">{label}</Text>
  </Pressable>
);
