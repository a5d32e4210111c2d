/*
 * Declares the navigation stack for onboarding and applies the theme background to its screens.
 */
import { Stack } from "expo-router";
import { useTheme } from "@/ui/theme/use-theme";

/** The screens for signing in, and for creating, joining or choosing a business. They render their own headings. */
export function OnboardingLayout() {
  const { colors } = useTheme();
  // The shared options hide the header on every screen, so the titles below are not drawn there.
  // The "handoff" screen also turns off the back gesture, so a swipe cannot leave it.
  return (
    <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }}>
      <Stack.Screen name="index" options={{ title: "ورود" }} />
      <Stack.Screen name="otp" options={{ title: "تایید شماره موبایل" }} />
      <Stack.Screen name="create-business" options={{ title: "ایجاد کسب‌وکار" }} />
      <Stack.Screen name="join-business" options={{ title: "پیوستن به کسب‌وکار" }} />
      <Stack.Screen name="select-business" options={{ title: "انتخاب کسب‌وکار" }} />
      <Stack.Screen name="register" options={{ title: "ثبت نام" }} />
      <Stack.Screen name="signup" options={{ title: "ایجاد حساب" }} />
      <Stack.Screen name="handoff" options={{ title: "وصل شدن به پنل", gestureEnabled: false }} />
    </Stack>
  );
}
