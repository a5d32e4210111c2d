/*
 * Draws one to three recording buttons from route flags that were worked out beforehand by
 * `useFinanceAccess`, so it makes no access checks of its own. Receipts and payments share a
 * single flag because both go to the voucher form and differ only in the kind passed along;
 * expenses have their own.
 */
import { useRouter } from "expo-router";
import Banknote from "lucide-react-native/icons/banknote";
import HandCoins from "lucide-react-native/icons/hand-coins";
import Receipt from "lucide-react-native/icons/receipt";
import { View } from "react-native";
import { FINANCE_ROUTES, recordVoucherHref } from "../core/routes";
import { QuickActionButton } from "../kit/quick-action-button";
import type { FinanceRouteFlags } from "./use-finance-access";

/** Buttons for recording the most common documents: receipts, payments and expenses. */
export function RecordTiles({ routes }: { routes: FinanceRouteFlags }) {
  const router = useRouter();
  // Without this return, a user with neither right would still get an empty padded row.
  if (!routes.recordVoucher && !routes.recordExpense) return null;
  // With voucher access alone two buttons appear, with expense access alone one, and with both
  // three. The fragment keeps receipt and payment as direct children of the row, so the gap
  // applies between them too.
  return (
    <View className="flex-row-reverse gap-2.5 px-4">
      {routes.recordVoucher ? (
        <>
          <QuickActionButton
            compact
            icon={HandCoins}
            label="دریافت"
            accessibilityHint="ثبت پولی که از مشتری یا شخصی گرفته‌اید"
            onPress={() => router.push(recordVoucherHref("RECEIPT"))}
          />
          <QuickActionButton
            compact
            icon={Banknote}
            label="پرداخت"
            accessibilityHint="ثبت پولی که به تأمین‌کننده یا شخصی داده‌اید"
            onPress={() => router.push(recordVoucherHref("PAYMENT"))}
          />
        </>
      ) : null}
      {routes.recordExpense ? (
        <QuickActionButton
          compact
          icon={Receipt}
          label="هزینه"
          accessibilityHint="ثبت هزینه‌ای مثل اجاره، قبض یا حقوق"
          onPress={() => router.push(FINANCE_ROUTES.recordExpense)}
        />
      ) : null}
    </View>
  );
}
