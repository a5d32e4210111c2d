import { Redirect, Stack, usePathname } from "expo-router";
import { useEffect } from "react";
import { ActivityIndicator, View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { useBusinessId } from "@/core/session/business-store";
import { tm } from "@/features/bank-terminals/kit/messages";
import { terminalErrorMessage } from "@/features/bank-terminals/kit/terminal-error-message";
import { TerminalButton, TerminalText } from "@/features/bank-terminals/kit/terminal-parts";
import { saleSlot } from "@/features/orders/command-keys";
import { Later } from "@/ui/later";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { Toast } from "@/ui/toast";
import { useSafeBack } from "@/ui/use-safe-back";
import { useIsUnderWay } from "./command-under-way";
import { SalePricingProvider } from "./sale-pricing-context";
import { useSellFlowStore } from "./store";
import { useSaleDraft } from "./use-sale-draft";

const PAYMENT = "/order/payment";

/** The steps of a sale. They are shown only after the business's unfinished sale has been restored. */
export function OrderFlowLayout() {
  const { ready, error, retryHydration } = useSaleDraft();
  const isFrozen = useSellFlowStore((sale) => sale.terminalWorkflowId !== null);
  const isBeingRecorded = useIsUnderWay(saleSlot(useBusinessId()));
  const pathname = usePathname();
  const { colors } = useTheme();
  const leave = useSafeBack();
  useRemoveForbiddenPrices(ready);

  if (error) {
    return (
      <View className="flex-1 items-center justify-center gap-4 bg-background px-8">
        <TerminalText>{terminalErrorMessage(error)}</TerminalText>
        <TerminalButton label={tm.retry} onPress={retryHydration} />
        <TerminalButton label={tm.close} onPress={leave} />
      </View>
    );
  }
  if (!ready) {
    return (
      <View className="flex-1 items-center justify-center gap-3 bg-background">
        <Later>
          <ActivityIndicator size="small" color={colors.link} />
          <Text>در حال آماده‌سازی سفارش</Text>
        </Later>
      </View>
    );
  }
  // While a card terminal collects the amount of this sale, or the service records it, only the payment step is shown:
  // products added to the cart now would be cleared along with the sale. Screens outside the sale may still be opened
  // on top of it, for example to resolve a problem with the card payment.
  const isAtOtherStep = /^\/order(\/|$)/.test(pathname) && pathname !== PAYMENT;
  if ((isFrozen || isBeingRecorded) && isAtOtherStep) return <Redirect href={PAYMENT} />;
  return (
    <SalePricingProvider>
      <Stack
        screenOptions={{
          headerShown: false,
          animation: "slide_from_right",
          contentStyle: { backgroundColor: colors.background },
        }}
      >
        <Stack.Screen name="index" />
        <Stack.Screen name="customer" />
        <Stack.Screen name="payment" options={{ gestureEnabled: !isFrozen }} />
        <Stack.Screen name="done" options={{ gestureEnabled: false }} />
      </Stack>
    </SalePricingProvider>
  );
}

/**
 * Removes manual prices and discounts that the current user has no permission for: another user may have entered them
 * in this cart.
 */
function useRemoveForbiddenPrices(isOpen: boolean) {
  const { ready, can } = usePermissions();
  const isFree = useSellFlowStore((sale) => sale.terminalWorkflowId === null) && isOpen && ready;
  const isTyped = useSellFlowStore((sale) => sale.items.some(({ priceEdited }) => priceEdited));
  const isDiscounted = useSellFlowStore((sale) => sale.manualDiscountType !== "");
  const losesPrices = isFree && isTyped && !can("pricing.edit");
  const losesDiscount = isFree && isDiscounted && !can("pricing.discount");
  useEffect(() => {
    const { setItems, setManualDiscount } = useSellFlowStore.getState();
    if (losesPrices) setItems((items) => items.map((line) => ({ ...line, priceEdited: false })));
    if (losesDiscount) setManualDiscount("", 0);
    if (losesPrices)
      Toast.show({
        type: "info",
        text1: losesDiscount ? "قیمت‌ها و تخفیف دستی کنار گذاشته شد" : "قیمت‌های دستی کنار گذاشته شد",
        text2: "کالاهای سبد به قیمت فهرست فروخته می‌شوند.",
      });
    else if (losesDiscount)
      Toast.show({ type: "info", text1: "تخفیف دستی کنار گذاشته شد", text2: "دسترسی تخفیف دستی ندارید." });
  }, [losesPrices, losesDiscount]);
}
