/*
 * Draws a centered notice: an icon in a colored circle, a title, and optionally a message, a
 * button and further content. The tone picks a pair of theme colors, one for the circle and one
 * for the icon, while the texts look the same in every tone.
 */
import type { ReactNode } from "react";
import { View } from "react-native";
import { AppButton } from "../app-button";
import { ICON_SIZE, Icon, type IconComponent } from "../icon";
import { Text } from "../text";
import { useTheme } from "../theme/use-theme";

export type EmptyStateProps = {
  icon: IconComponent;
  tone?: "plain" | "accent" | "success" | "danger";
  title: string;
  /** The reason, or what the user can do about it. */
  message?: string;
  /**
   * The button needs both this and `onAction`; with just one of them, no button is shown.
   */
  actionLabel?: string;
  onAction?: () => void;
  /** Further actions, below the button. */
  children?: ReactNode;
};

/** Shown in place of content that is empty, missing, or failed to load or render. */
export function EmptyState({
  icon,
  tone = "plain",
  title,
  message,
  actionLabel,
  onAction,
  children,
}: EmptyStateProps) {
  const { colors } = useTheme();
  // The suffix `1A` is a hexadecimal alpha of 26 out of 255, about 10% opacity. It requires
  // `success` and `danger` to be six-digit hex colors; in another format the result would not be a
  // valid color.
  const { fill, ink } = {
    plain: { fill: colors.surface3, ink: colors.mutedForeground },
    accent: { fill: colors.accentSoft, ink: colors.accentSoftForeground },
    success: { fill: `${colors.success}1A`, ink: colors.success },
    danger: { fill: `${colors.danger}1A`, ink: colors.dangerText },
  }[tone];
  return (
    <View className="items-center gap-2 px-8 py-12">
      <View
        className="mb-2 size-20 items-center justify-center rounded-full"
        style={{ backgroundColor: fill }}
      >
        <Icon as={icon} size={ICON_SIZE.xl} color={ink} />
      </View>
      <Text className="font-bold text-[15px] text-center">{title}</Text>
      {message ? <Text className="text-[13px] text-center text-muted-foreground">{message}</Text> : null}
      {actionLabel && onAction ? (
        <AppButton variant="outline" className="mt-3 px-6" label={actionLabel} onPress={onAction} />
      ) : null}
      {children}
    </View>
  );
}
