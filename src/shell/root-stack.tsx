import { router, Stack, useNavigationContainerRef, usePathname, useSegments } from "expo-router";
import { type ComponentProps, useEffect } from "react";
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

/** How long a slow phone may show the page that is being left. */
const LEAVING_MS = 2000;

const { push, navigate } = router;
let last = { page: "", at: 0 };

// The second tap of a double one still lands on the page that is being left, and would open the next page twice.
router.push = (href, options) => {
  // Home numbers its visits, and a double tap is one.
  const page = JSON.stringify(href, (name, value) => (name === "actionNonce" ? undefined : value));
  // `navigate` opens no page over itself. Later that may be meant: a notification opens its order anew, as it is by then.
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

/** Every top-level route. The ones that are not declared here take the shared options alone. */
export function RootLayoutNav() {
  return (
    <>
      <RootStack />
      <RootServices />
    </>
  );
}

function RootStack() {
  const { colors } = useTheme();
  const setupGate = useSetupGate();
  return (
    <Stack
      screenLayout={screenLayout}
      screenOptions={{
        headerShown: false,
        contentStyle: { backgroundColor: colors.background },
        animation: "slide_from_right",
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

/** Apart from the stack, which would draw every open screen anew with each change of the path. */
function RootServices() {
  const pathname = usePathname();
  // By its name in the route tree: a path would tell which customer was looked at.
  const route = `/${useSegments().join("/")}`;
  const container = useNavigationContainerRef();
  useEffect(() => setNavigationContainer(container), [container]);
  useEffect(() => setCurrentPathname(pathname), [pathname]);
  useEffect(() => trackScreen(route), [route]);
  useEffect(() => whenIdle(() => markStartupInteractive("root-layout-interactive")), []);
  return null;
}
