/*
 * Draws a row of shortcuts on the home tab for creating common documents. The shortcuts come from
 * a fixed table, are filtered by the user's route access, and push their route when tapped.
 */
import { type Href, useRouter } from "expo-router";
import FileText from "lucide-react-native/icons/file-text";
import Package from "lucide-react-native/icons/package";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import Truck from "lucide-react-native/icons/truck";
import { Pressable, View } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import { withImpact } from "@/ui/haptic";
import { Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";

/**
 * The access field is the route name that the permission check expects, while href is where the
 * tap leads. They are written differently: goods receipt is checked as "inventory-document/index"
 * but opens "/inventory-document" with a type parameter. When adding an entry, set both for the
 * same screen.
 */
type QuickAction = { key: string; title: string; icon: IconComponent; access: string; href: Href };

/** In display order, from right to left. */
const HOME_QUICK_ACTIONS: QuickAction[] = [
  { key: "new-order", title: "سفارش جدید", icon: ReceiptText, access: "order", href: "/order" },
  { key: "new-product", title: "محصول جدید", icon: Package, access: "product/index", href: "/product" },
  {
    key: "goods-receipt",
    title: "دریافت کالا",
    icon: Truck,
    access: "inventory-document/index",
    href: { pathname: "/inventory-document", params: { type: "GOODS_RECEIPT" } },
  },
  { key: "new-invoice", title: "فاکتور جدید", icon: FileText, access: "invoice/index", href: "/invoice" },
];

export function QuickActions() {
  const router = useRouter();
  const { canOpen } = useRouteAccess();
  // The filter keeps the table's order, and the remaining tiles share the full width: four tiles
  // take a quarter each, two take half each. With no permitted shortcut the whole row is left out.
  const shown = HOME_QUICK_ACTIONS.filter(({ access }) => canOpen(access));
  if (shown.length === 0) return null;
  return (
    <View className="flex-row-reverse gap-2">
      {shown.map(({ key, title, icon, href }) => (
        <Pressable
          key={key}
          accessibilityRole="button"
          accessibilityLabel={title}
          onPress={withImpact(() => router.push(href))}
          className="min-w-0 flex-1 items-center gap-2 rounded-2xl border border-border bg-surface px-0.5 py-3.5 active:opacity-70"
        >
          <View className="size-10 items-center justify-center rounded-xl bg-accent-soft">
            <Icon as={icon} color="accentSoftForeground" />
          </View>
          <Text maxFontSizeMultiplier={1.2} className="text-center font-medium text-[12px]">
            {title}
          </Text>
        </Pressable>
      ))}
    </View>
  );
}
