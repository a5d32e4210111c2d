/*
 * Splits a row of recording buttons into a hook that picks the permitted ones and a component that
 * draws them. The caller runs the hook and passes its result on, so it knows before rendering
 * whether there is anything to show. The buttons then push their link unchanged.
 */
import { useRouter } from "expo-router";
import Banknote from "lucide-react-native/icons/banknote";
import HandCoins from "lucide-react-native/icons/hand-coins";
import Receipt from "lucide-react-native/icons/receipt";
import { View } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import type { IconComponent } from "@/ui/icon";
import { FINANCE_ROUTES, type FinanceLink, recordVoucherHref, routePathOf } from "../core/routes";
import { QuickActionButton } from "../kit/quick-action-button";

type QuickRecordButton = { key: string; label: string; icon: IconComponent; href: string | FinanceLink };

/**
 * The array order is the display order, which the reversed row starts from the right.
 */
const BUTTONS: readonly QuickRecordButton[] = [
  { key: "receipt", label: "دریافت", icon: HandCoins, href: recordVoucherHref("RECEIPT") },
  { key: "payment", label: "پرداخت", icon: Banknote, href: recordVoucherHref("PAYMENT") },
  { key: "expense", label: "هزینه", icon: Receipt, href: FINANCE_ROUTES.recordExpense },
];

/**
 * Returns a new array on each render, so its identity is no use as a dependency or for a memo
 * comparison.
 */
export function useQuickRecordButtons() {
  const { canOpen } = useRouteAccess();
  return BUTTONS.filter(({ href }) => canOpen(routePathOf(href)));
}

export function QuickRecordButtons({ buttons }: { buttons: readonly QuickRecordButton[] }) {
  const router = useRouter();
  // Renders nothing for an empty list, so no empty row takes up a gap in the parent. The check
  // stands after `useRouter` because hooks must run on every render.
  if (buttons.length === 0) return null;
  return (
    <View className="flex-row-reverse gap-2.5">
      {buttons.map(({ key, label, icon, href }) => (
        <QuickActionButton
          key={key}
          compact
          icon={icon}
          label={label}
          accessibilityLabel={`ثبت ${label}`}
          onPress={() => router.push(href)}
        />
      ))}
    </View>
  );
}
