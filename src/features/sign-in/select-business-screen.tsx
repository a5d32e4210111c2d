import { useLocalSearchParams, useRouter } from "expo-router";
import { useEffect, useState } from "react";
import { ActivityIndicator, View } from "react-native";
import { replaceWithOnboarding } from "@/core/navigation/landing";
import { useAuth } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { getStoredAuthToken } from "@/core/session/token-storage";
import { businessesForPicker } from "@/domain/sandbox/businesses";
import { NoAccessScreen } from "@/ui/no-access-screen";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { showFailure } from "@/ui/toast";
import { BusinessChooser } from "./business-chooser";
import { signOut } from "./sign-out";

/** Lets the user choose a business after signing in or when the server requires a choice, or switch to another one. */
export function SelectBusiness() {
  const isChange = useLocalSearchParams<{ fromSettings?: string }>().fromSettings === "true";
  const router = useRouter();
  const { token, loading: isRestoring } = useAuth();
  const { businesses, mobileAccessDenied, isLoaded, isLoading, loadError } = useBusinessStore();
  const [isOpening, setOpening] = useState(true);
  const list = businessesForPicker(businesses);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new `token` may belong to a user with other businesses
  useEffect(() => {
    if (isRestoring) return;
    let superseded = false;
    void reloadBusinesses().then((isSignedIn) => {
      if (superseded) return;
      if (isSignedIn) setOpening(false);
      else replaceWithOnboarding("index");
    });
    return () => {
      superseded = true;
    };
  }, [token, isRestoring]);

  // A list that could not be loaded does not count as empty, or an invited cashier would be asked to create a shop.
  const isUnknown = !isLoaded || (list.length === 0 && loadError !== null);
  const hasNone = !isUnknown && !isLoading && list.length === 0;
  const mustCreate = !isOpening && hasNone && !mobileAccessDenied && !isChange;
  useEffect(() => {
    if (mustCreate) router.replace("/onboarding/create-business");
  }, [mustCreate, router]);

  if (isOpening || mustCreate || (isLoading && !isLoaded)) return <LoadingBusinesses />;
  if (list.length === 0 && mobileAccessDenied) return <NoMobileAccess />;
  return (
    <BusinessChooser list={list} isChange={isChange} onRetry={isUnknown ? reloadBusinesses : undefined} />
  );
}

/** Returns false if no user is signed in. */
async function reloadBusinesses(): Promise<boolean> {
  const token = await getStoredAuthToken();
  if (token) await useBusinessStore.getState().loadBusinesses(token);
  return token !== null;
}

function LoadingBusinesses() {
  const { colors } = useTheme();
  return (
    <View className="flex-1 items-center justify-center gap-4 bg-background">
      <ActivityIndicator size="large" color={colors.accent} />
      <Text className="text-muted-foreground">در حال بارگذاری کسب‌وکارها...</Text>
    </View>
  );
}

const NoMobileAccess = () => (
  <NoAccessScreen
    title="شما به اپ موبایل این فروشگاه دسترسی ندارید"
    message="از مدیر فروشگاه بخواهید ورود به اپ موبایل را برایتان فعال کند."
    actionLabel="خروج از حساب"
    onAction={signOut}
    secondaryLabel="بررسی دوباره"
    onSecondary={async () => {
      await reloadBusinesses();
      const { loadError } = useBusinessStore.getState();
      if (loadError) showFailure(loadError);
    }}
  />
);
