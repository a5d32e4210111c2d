import { router, useNavigation, useRoute, useSegments } from "expo-router";
import { BottomTabBar, Tabs } from "expo-router/js-tabs";
import type { LucideIcon } from "lucide-react-native";
import ChartColumn from "lucide-react-native/icons/chart-column";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import MessagesSquare from "lucide-react-native/icons/messages-square";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import Sparkles from "lucide-react-native/icons/sparkles";
import { memo, useEffect } from "react";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useRouteAccess } from "@/core/access/permission-checks";
import { Icon } from "@/ui/icon";
import { useTheme } from "@/ui/theme/use-theme";
import { BusinessGuard } from "./business-guard";

const TABS: { name: string; label: string; icon: LucideIcon }[] = [
  { name: "studio", label: "استودیو", icon: Sparkles },
  { name: "manage", label: "ویترین", icon: LayoutGrid },
  { name: "assistant", label: "دستیار", icon: MessagesSquare },
  { name: "orders", label: "سفارشات", icon: ShoppingCart },
  { name: "dashboard", label: "خانه", icon: ChartColumn },
];
/** The router's default height cuts off the lower parts of Persian letters. */
const TAB_BAR_HEIGHT = 62;
const WITHOUT_BUTTON = ["profile", "themes", "search", "shop", "showcase", "work-basket"];

/** Skips a needless render: shortly after a tab change, the router renders its bar again, with the same content. */
const TabBar = memo(
  BottomTabBar,
  (last, next) =>
    last.state === next.state &&
    last.descriptors === next.descriptors &&
    last.insets.bottom === next.insets.bottom,
);

export function TabLayout() {
  const { canOpen } = useRouteAccess();
  const { colors } = useTheme();
  const { bottom: bottomInset } = useSafeAreaInsets();
  const { key } = useRoute();
  const isLowest = useNavigation().getState()?.routes[0]?.key === key;
  return (
    <>
      <BusinessGuard>
        <Tabs
          initialRouteName="dashboard"
          // If the tabs were opened above another page, going back leads through the visited tabs to that page.
          backBehavior={isLowest ? "initialRoute" : "history"}
          tabBar={(bar) => <TabBar {...bar} />}
          screenOptions={{
            headerShown: false,
            sceneStyle: { backgroundColor: colors.background },
            tabBarStyle: {
              height: TAB_BAR_HEIGHT + bottomInset,
              paddingTop: 6,
              backgroundColor: colors.surface,
              borderTopColor: colors.border,
            },
            tabBarLabelStyle: { fontFamily: "IRANYekanX-Medium", fontSize: 11, lineHeight: 18 },
            // The bar has a fixed height, so with a large system font size, the labels would be cut off.
            tabBarAllowFontScaling: false,
            tabBarInactiveTintColor: colors.mutedForeground,
            tabBarActiveTintColor: colors.accentSoftForeground,
          }}
        >
          {TABS.map(({ name, label, icon }) => (
            <Tabs.Screen
              key={name}
              name={name}
              options={{
                title: label,
                // Without this, an iPhone's screen reader reads the tab's position, in English.
                tabBarAccessibilityLabel: label,
                href: name === "dashboard" || canOpen(`(tabs)/${name}`) ? undefined : null,
                tabBarIcon: ({ color }) => <Icon as={icon} color={String(color)} size={22} />,
              }}
            />
          ))}
          {WITHOUT_BUTTON.map((name) => (
            <Tabs.Screen key={name} name={name} options={{ href: null }} />
          ))}
        </Tabs>
      </BusinessGuard>
      <ForbiddenTabGuard />
    </>
  );
}

/** Sends the user home from a tab that they may not open. */
function ForbiddenTabGuard() {
  const { ready, canOpen } = useRouteAccess();
  const [group, tab] = useSegments() as string[];
  const forbidden = ready && group === "(tabs)" && tab !== undefined && !canOpen(`(tabs)/${tab}`);
  useEffect(() => {
    if (forbidden) router.replace("/(tabs)/dashboard");
  }, [forbidden]);
  return null;
}
