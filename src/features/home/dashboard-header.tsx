/*
 * Draws the top of the home tab: the current business on one side, the settings and notification
 * buttons on the other. The business, the list of businesses and the unread count come from hooks,
 * so the parent supplies only the action that opens the settings. The business area is a button or
 * a plain heading, depending on whether there is another business to switch to.
 */
import { Image } from "expo-image";
import { useRouter } from "expo-router";
import Bell from "lucide-react-native/icons/bell";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import Settings from "lucide-react-native/icons/settings";
import Store from "lucide-react-native/icons/store";
import { Pressable, View } from "react-native";
import { useBusinessStore } from "@/core/session/business-store";
import { useCurrentBusiness } from "@/core/session/current-business";
import { businessDisplayName, businessesForPicker } from "@/domain/sandbox/businesses";
import { withImpact } from "@/ui/haptic";
import { TabHeaderFrame } from "@/ui/header/header-content";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useUnreadNotificationCount } from "./notifications/api";

/** The current business (tap to switch, if there are others), and buttons for settings and notifications. */
export function DashboardHeader({ onSettings }: { onSettings: () => void }) {
  const router = useRouter();
  // Until the count has loaded, it is taken as 0, so the bell has no dot.
  const { data: unreadCount = 0 } = useUnreadNotificationCount();
  return (
    <TabHeaderFrame>
      <View className="min-h-12 flex-row-reverse items-center justify-between gap-3">
        <BusinessIdentity />
        <View className="flex-row-reverse items-center gap-2.5">
          <HeaderButton icon={Settings} label="تنظیمات" onPress={onSettings} />
          <HeaderButton
            icon={Bell}
            label="اعلان‌ها"
            hasDot={unreadCount > 0}
            onPress={() => router.push("/notifications")}
          />
        </View>
      </View>
    </TabHeaderFrame>
  );
}

function BusinessIdentity() {
  const router = useRouter();
  const { isDark } = useTheme();
  const business = useCurrentBusiness();
  // The selector returns a boolean and not the filtered list, so the component renders again only
  // when the answer changes. With one business to pick from, the area is disabled, has no chevron
  // and is announced as a heading. With two, it becomes a button.
  const canSwitch = useBusinessStore(({ businesses }) => businessesForPicker(businesses).length > 1);
  // `||` also replaces an empty name, which `??` would keep. The area therefore has visible text
  // and a spoken label even while no business is known.
  const name = businessDisplayName(business) || "کسب‌وکار من";
  return (
    <Pressable
      accessibilityRole={canSwitch ? "button" : "header"}
      accessibilityLabel={canSwitch ? "تغییر کسب‌وکار" : name}
      disabled={!canSwitch}
      onPress={withImpact(() => router.push("/onboarding/select-business?fromSettings=true"))}
      className="min-w-0 shrink flex-row-reverse items-center gap-2 active:opacity-70"
    >
      <View className="size-11 items-center justify-center overflow-hidden rounded-xl bg-accent-soft">
        {business?.faviconUrl ? (
          <Image source={business.faviconUrl} style={FILLS} contentFit="cover" />
        ) : (
          <Icon as={Store} size={ICON_SIZE.lg} color={isDark ? "accentSoftForeground" : "accent"} />
        )}
      </View>
      <Text numberOfLines={1} className="shrink font-bold text-[17px]">
        {name}
      </Text>
      {canSwitch ? <Icon as={ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" /> : null}
    </Pressable>
  );
}

/**
 * The image needs an explicit size to fill its rounded box. The constant may stand below the
 * component that uses it, because it is read only at render, after the module has loaded.
 */
const FILLS = { width: "100%", height: "100%" } as const;

type HeaderButtonProps = { icon: IconComponent; label: string; hasDot?: boolean; onPress: () => void };

function HeaderButton({ icon, label, hasDot = false, onPress }: HeaderButtonProps) {
  // `hitSlop` extends the touch area by 4 points on each side without changing the layout. The dot
  // is positioned absolutely, so the icon does not move when the dot appears.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={4}
      onPress={withImpact(onPress)}
      className="size-10 items-center justify-center rounded-xl bg-surface active:opacity-70"
    >
      <Icon as={icon} />
      {hasDot ? <View className="absolute top-2 right-2 size-2 rounded-full bg-danger" /> : null}
    </Pressable>
  );
}
