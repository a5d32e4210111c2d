import { router, Stack, useNavigationContainerRef, usePathname, useSegments } from "expo-router";
import { type ComponentProps, useEffect } from "react";
import { Platform } from "react-native";
import { useSetupGate } from "@/core/access/setup-mode-store";
import { setNavigationContainer } from "@/core/navigation/landing";
import { setCurrentPathname } from "@/core/navigation/pathname";
import { trackScreen } from "@/core/reports/analytics";
import { FolderBoundary } from "@/ui/broken-screen";
import { EDGE_SWIPE } from "@/ui/edge-swipe";
import { useTheme } from "@/ui/theme/use-theme";
import { PlaceInFolder } from "./place-in-folder";
import { routeGate } from "./route-gate";
import { SetupModeRouteGate } from "./setup-mode-route-gate";
import { markStartupInteractive } from "./startup-metrics";
import { whenIdle } from "./when-idle";

/** How long a slow phone may keep showing the old page after a tap has opened the next one. */
const LEAVING_MS = 2000;

const { push, navigate } = router;
let last = { page: "", at: 0 };

// The second tap of a double tap still hits the page that is being left, and would open the next page twice.
router.push = (href, options) => {
  // The home screen adds a new `actionNonce` at each tap: ignore it, or the two taps seem to open different pages.
  const page = JSON.stringify(href, (name, value) => (name === "actionNonce" ? undefined : value));
  // For a second tap, use `navigate`, which does not open the page again. After `LEAVING_MS`, opening the same page
  // again may be intended.
  const isSecondTap = page === last.page && Date.now() - last.at < LEAVING_MS;
  last = { page, at: Date.now() };
  (isSecondTap ? navigate : push)(href, options);
};

const permissionGate = routeGate();

type ScreenLayout = NonNullable<ComponentProps<typeof Stack>["screenLayout"]>;

const screenLayout: ScreenLayout = ({ route, navigation, children }) => (
  <FolderBoundary>
    <SetupModeRouteGate routeName={route.name} navigation={navigation}>
      {permissionGate({ route, children: <PlaceInFolder navigation={navigation}>{children}</PlaceInFolder> })}
    </SetupModeRouteGate>
  </FolderBoundary>
);

export function RootLayoutNav() {
  return (
    <>
      <RootStack />
      <RootServices />
    </>
  );
}

/** The stack of all top-level routes. Those without a `Stack.Screen` below have only the shared `screenOptions`. */
function RootStack() {
  const { colors, isDark } = useTheme();
  const setupGate = useSetupGate();
  return (
    <Stack
      screenLayout={screenLayout}
      screenOptions={{
        headerShown: false,
        contentStyle: { backgroundColor: colors.background },
        animation: "slide_from_right",
        // React Native's `StatusBar` has no effect in iPhone apps that were built with Xcode 27.
        statusBarStyle: Platform.OS === "ios" ? (isDark ? "light" : "dark") : undefined,
      }}
    >
      <Stack.Screen name="index" options={{ title: "خانه" }} />
      <Stack.Screen name="(tabs)" options={{ title: "خانه" }} />
      <Stack.Screen name="onboarding" options={{ title: "راه‌اندازی" }} />
      <Stack.Screen name="chat" options={{ title: "گفتگو", gestureEnabled: setupGate !== "setup" }} />
      <Stack.Screen name="setup-chat" options={{ title: "راه‌اندازی فروشگاه", gestureEnabled: false }} />
      <Stack.Screen name="capture" options={{ title: "عکس از قفسه‌ها", gestureEnabled: false }} />
      <Stack.Screen name="gallery" options={{ title: "گالری" }} />
      <Stack.Screen name="product" options={EDGE_SWIPE} />
      <Stack.Screen name="studio" options={EDGE_SWIPE} />
    </Stack>
  );
}

/** Separate from `RootStack`, which would otherwise rerender every open screen at each change of the path. */
function RootServices() {
  const pathname = usePathname();
  // Analytics gets the route's name with placeholders, because the path would reveal which customer was viewed.
  const route = `/${useSegments().join("/")}`;
  const container = useNavigationContainerRef();
  useEffect(() => setNavigationContainer(container), [container]);
  useEffect(() => setCurrentPathname(pathname), [pathname]);
  useEffect(() => trackScreen(route), [route]);
  useEffect(() => whenIdle(() => markStartupInteractive("root-layout-interactive")), []);
  return null;
}
