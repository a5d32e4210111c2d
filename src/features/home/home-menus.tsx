/*
 * Lays out the home shortcuts as cards, two to a row, and handles a press on each. A menu brings
 * an icon name and a route: the name is looked up in a table here, and the route decides where the
 * press leads. Some routes are pushed as they are, others open the manage tab at the matching
 * section, and a route that fits neither leads nowhere.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";
import { router } from "expo-router";
import Building2 from "lucide-react-native/icons/building-2";
import Images from "lucide-react-native/icons/images";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import Package from "lucide-react-native/icons/package";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import Sparkles from "lucide-react-native/icons/sparkles";
import Users from "lucide-react-native/icons/users";
import UsersRound from "lucide-react-native/icons/users-round";
import { Pressable, View } from "react-native";
import { logError } from "@/core/log";
import type { DashboardMenu } from "@/domain/home/dashboard-stats";
import { MANAGE_SECTION_KEY } from "@/features/manage/manage-sections";
import { haptic } from "@/ui/haptic";
import { Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { HomeSection } from "./home-section";

/**
 * A name without an entry here gets `LayoutGrid` in `MenuCard`, so an unknown icon name still
 * gives a complete card.
 */
const HOME_MENU_ICONS = new Map<string, IconComponent>([
  ["business-outline", Building2],
  ["cube-outline", Package],
  ["grid-outline", LayoutGrid],
  ["images-outline", Images],
  ["people-circle-outline", UsersRound],
  ["people-outline", Users],
  ["receipt-outline", ReceiptText],
  ["sparkles-outline", Sparkles],
]);

const SECTIONS = ["customers", "products", "branches", "categories", "suppliers"];

async function openHomeMenu(route: string) {
  haptic.impact();
  // These three have pages of their own. They must be handled before the lookup below, which does
  // not know them and would end the press.
  if (route === "/orders" || route === "/studio" || route === "/gallery") {
    router.push(route);
    return;
  }
  // The match is exact: "/products" gives "products", while "/products/5" gives undefined and the
  // press ends after the haptic.
  const type = SECTIONS.find((section) => route === `/${section}`);
  if (!type) return;
  // A failed write is only logged and the navigation goes on, because the route parameter carries
  // the same section.
  try {
    await AsyncStorage.setItem(MANAGE_SECTION_KEY, type);
  } catch (error) {
    logError("Error saving management type:", error);
  }
  router.push({ pathname: "/(tabs)/manage", params: { type } });
}

/** Shortcuts chosen by the service. */
export function HomeMenus({ menus }: { menus: DashboardMenu[] }) {
  if (menus.length === 0) return null;
  // Five menus give ceil(5 / 2) = 3 rows with the items 0–1, 2–3 and 4. A row with one card also
  // gets an empty flexible view, so that the card keeps to half the width.
  const rows = Array.from({ length: Math.ceil(menus.length / 2) }, (_, row) =>
    menus.slice(row * 2, row * 2 + 2),
  );
  return (
    <HomeSection title="دسترسی سریع">
      {rows.map((row) => (
        <View key={row[0].route} className="flex-row-reverse gap-2.5">
          {row.map((menu) => (
            <MenuCard key={menu.route} menu={menu} />
          ))}
          {row.length === 1 ? <View className="flex-1" /> : null}
        </View>
      ))}
    </HomeSection>
  );
}

function MenuCard({ menu: { title, subtitle, icon, route } }: { menu: DashboardMenu }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      onPress={() => void openHomeMenu(route)}
      className="min-w-0 flex-1 flex-row-reverse items-center gap-2.5 rounded-2xl border border-border bg-surface p-3 active:opacity-70"
    >
      <View className="size-10 items-center justify-center rounded-xl bg-surface-secondary">
        <Icon as={HOME_MENU_ICONS.get(icon) ?? LayoutGrid} />
      </View>
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="font-medium">
          {title}
        </Text>
        <Text numberOfLines={2} className="text-[12px] text-muted-foreground">
          {subtitle}
        </Text>
      </View>
    </Pressable>
  );
}
