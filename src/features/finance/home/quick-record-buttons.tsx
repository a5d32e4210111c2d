import { useRouter } from "expo-router";
import Banknote from "lucide-react-native/icons/banknote";
import HandCoins from "lucide-react-native/icons/hand-coins";
import Receipt from "lucide-react-native/icons/receipt";
import { Pressable, View } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { FINANCE_ROUTES, type FinanceLink, recordVoucherHref, routePathOf } from "../core/routes";

type QuickRecordButton = { key: string; label: string; icon: IconComponent; href: string | FinanceLink };

const BUTTONS: readonly QuickRecordButton[] = [
  { key: "receipt", label: "دریافت", icon: HandCoins, href: recordVoucherHref("RECEIPT") },
  { key: "payment", label: "پرداخت", icon: Banknote, href: recordVoucherHref("PAYMENT") },
  { key: "expense", label: "هزینه", icon: Receipt, href: FINANCE_ROUTES.recordExpense },
];

export function useQuickRecordButtons() {
  const { canOpen } = useRouteAccess();
  return BUTTONS.filter(({ href }) => canOpen(routePathOf(href)));
}

export function QuickRecordButtons({ buttons }: { buttons: readonly QuickRecordButton[] }) {
  const router = useRouter();
  if (buttons.length === 0) return null;
  return (
    <View className="flex-row-reverse gap-2.5">
      {buttons.map(({ key, label, icon, href }) => (
        <Pressable
          key={key}
          accessibilityRole="button"
          accessibilityLabel={`ثبت ${label}`}
          onPress={() => {
            haptic.impact();
            router.push(href);
          }}
          className="min-h-12 flex-1 flex-row-reverse items-center justify-center gap-2 rounded-xl border border-border bg-surface px-2 active:opacity-70"
        >
          <View className="size-7 items-center justify-center rounded-lg bg-accent-soft">
            <Icon as={icon} size={ICON_SIZE.sm} color="accentSoftForeground" />
          </View>
          <Text numberOfLines={1} maxFontSizeMultiplier={1.3} className="shrink font-medium text-[13px]">
            {label}
          </Text>
        </Pressable>
      ))}
    </View>
  );
}
