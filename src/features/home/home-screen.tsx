/*
 * Shows the current business with buttons to start an order, change the business and sign out. The
 * order button depends on whether the user may open the "order" route, which is checked on each
 * render. Signing out goes through a local hook, whose running flag drives the loading state of
 * its button.
 */
import { router } from "expo-router";
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import LogOut from "lucide-react-native/icons/log-out";
import ShoppingBag from "lucide-react-native/icons/shopping-bag";
import Store from "lucide-react-native/icons/store";
import { useState } from "react";
import { View } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import { useAuth } from "@/core/session/auth-store";
import { useCurrentBusiness } from "@/core/session/current-business";
import { businessDisplayName } from "@/domain/sandbox/businesses";
import { AppButton } from "@/ui/app-button";
import { Icon } from "@/ui/icon";
import { MobileTabHeader } from "@/ui/tab-header";
import { Text } from "@/ui/text";
import { useToast } from "@/ui/toast";

/**
 * Only the order button depends on access. A user who may not sell can still change the business
 * or sign out.
 */
export function HomeScreen() {
  const business = useCurrentBusiness();
  const canSell = useRouteAccess().canOpen("order");
  const signOut = useSignOut();
  return (
    <View className="flex-1 bg-background">
      <MobileTabHeader title="خانه" />
      <View className="m-4 gap-4 rounded-2xl border border-border bg-surface p-4">
        <View className="flex-row-reverse items-center gap-3">
          <View className="size-12 items-center justify-center rounded-xl bg-accent-soft">
            <Icon as={Store} color="accentSoftForeground" />
          </View>
          <Text className="flex-1 font-bold text-[17px]" numberOfLines={1}>
            {businessDisplayName(business)}
          </Text>
        </View>
        {canSell ? (
          <AppButton size="lg" icon={ShoppingBag} label="سفارش جدید" onPress={() => router.push("/order")} />
        ) : null}
        <AppButton
          variant="secondary"
          icon={ArrowLeftRight}
          label="تغییر کسب‌وکار"
          onPress={() => router.push("/onboarding/select-business?fromSettings=true")}
        />
        <AppButton
          variant="secondary"
          icon={LogOut}
          label="خروج از حساب"
          loading={signOut.isRunning}
          onPress={signOut.run}
        />
      </View>
    </View>
  );
}

/**
 * Adds a running flag and an error message to `logout`. This hook does not navigate after a
 * successful sign-out.
 */
function useSignOut() {
  const { logout } = useAuth();
  const toast = useToast();
  const [isRunning, setRunning] = useState(false);
  // A rejected `logout` ends in the toast and does not reach the caller, so the button can use
  // this as a plain press handler.
  const run = async () => {
    setRunning(true);
    try {
      await logout();
    } catch {
      toast.show({ type: "error", text1: "خروج از حساب انجام نشد. دوباره تلاش کنید." });
    } finally {
      // Runs after success and failure alike. If it ran only on success, a failed attempt would
      // leave the button loading and the user could not try again.
      setRunning(false);
    }
  };
  return { isRunning, run };
}
