/*
 * Draws one business as a selectable card: logo or store icon, name, storefront address and the
 * member's role. The card keeps no selection of its own. The parent passes in `isSelected`, a
 * press only calls `onPress`, and the new look comes with the parent's next render. The role picks
 * a theme colour through a lookup table, and that colour is used for both the dot and the role
 * label.
 */
import { Image } from "expo-image";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Store from "lucide-react-native/icons/store";
import { View } from "react-native";
import type { BusinessMembership } from "@/core/session/business-store";
import { memberRoleLabel } from "@/core/session/member-role-label";
import { STOREFRONT_BASE_DOMAIN } from "@/domain/sandbox/site-address";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { ThemeRole } from "@/ui/theme/theme-colors";
import { useTheme } from "@/ui/theme/use-theme";

/**
 * The keys are plain strings, so the type checker does not report a role that is absent here. Such
 * a role gets the fallback colour where the table is read.
 */
const ROLE_COLORS: Record<string, ThemeRole> = {
  SUPER_ADMIN: "warningText",
  OWNER: "accent",
  ADMIN: "success",
  STAFF: "link",
};

type BusinessCardProps = {
  membership: BusinessMembership;
  /**
   * Only adds the badge next to the name. It is independent of `isSelected`: the current business
   * keeps its badge while another card is highlighted.
   */
  isCurrent: boolean;
  isSelected: boolean;
  onPress: () => void;
};

export function BusinessCard({ membership, isCurrent, isSelected, onPress }: BusinessCardProps) {
  const { business, role, roleKey } = membership;
  const { colors } = useTheme();
  // OWNER resolves to `colors.accent`, while a role without an entry resolves to
  // `colors.mutedForeground`. The result is a colour value and not a class name, so it is applied
  // through `style`.
  const roleColor = colors[ROLE_COLORS[role] ?? "mutedForeground"];
  return (
    <AnimatedPressable
      accessibilityRole="radio"
      accessibilityLabel={business.name}
      aria-checked={isSelected}
      onPress={onPress}
      className={cn(
        "flex-row-reverse items-center gap-3 rounded-2xl border-2 p-3",
        isSelected ? "border-accent bg-accent-soft" : "border-border bg-surface",
      )}
    >
      <View
        className={cn(
          "size-14 items-center justify-center overflow-hidden rounded-xl",
          isSelected ? "bg-accent" : "bg-accent-soft",
        )}
      >
        {business.logoUrl ? (
          <Image source={business.logoUrl} contentFit="cover" style={{ width: "100%", height: "100%" }} />
        ) : (
          <Icon as={Store} size={ICON_SIZE.lg} color={isSelected ? "accentForeground" : "accent"} />
        )}
      </View>
      <View className="min-w-0 flex-1">
        <View className="flex-row-reverse flex-wrap items-center gap-x-2">
          <Text numberOfLines={2} className="shrink font-bold text-[15px]">
            {business.name}
          </Text>
          {isCurrent ? (
            <View className="rounded-full bg-accent px-2">
              <Text className="text-[11px] text-accent-foreground">فعلی</Text>
            </View>
          ) : null}
        </View>
        <Text
          numberOfLines={1}
          className="text-[12px] text-muted-foreground"
          style={{ writingDirection: "ltr" }}
        >
          {business.slug}.{STOREFRONT_BASE_DOMAIN}
        </Text>
        <View className="flex-row-reverse items-center gap-1.5">
          <View className="size-1.5 rounded-full" style={{ backgroundColor: roleColor }} />
          <Text className="font-medium text-[12px]" style={{ color: roleColor }}>
            {memberRoleLabel(role, roleKey)}
          </Text>
        </View>
      </View>
      {isSelected ? <Icon as={CircleCheck} size={ICON_SIZE.lg} color="accent" /> : null}
    </AnimatedPressable>
  );
}
