import type { NavigationAction, NavigationContainerRef, ParamListBase } from "expo-router/react-navigation";
import { CommonActions } from "expo-router/react-navigation";

type Container = Pick<NavigationContainerRef<ParamListBase>, "getRootState" | "dispatch">;

let container: Container | null = null;

export function setNavigationContainer(next: Container) {
  container = next;
}

/** Leaves every open screen for the landing route, which decides anew where the current business belongs. */
export function replaceWithLanding() {
  replaceAllScreens({ name: "index" });
}

/** Leaves every open screen for the sign-in or the choice of a business. */
export function replaceWithOnboarding(screen: "index" | "select-business") {
  replaceAllScreens({ name: "onboarding", params: { screen } });
}

/** Leaves every open screen for the camera on the shelves. */
export function replaceWithCamera() {
  replaceAllScreens({ name: "capture", params: { screen: "camera" } });
}

function replaceAllScreens(route: { name: string; params?: object }) {
  // The router keeps the app's own stack as the only screen of its container.
  const rootStack = container?.getRootState()?.routes[0]?.state;
  if (rootStack?.stale !== false) return;
  // The whole state, since the router forgets one in part when another step follows at once.
  const state = { ...rootStack, index: 0, routes: [route] };
  container?.dispatch({ ...CommonActions.reset(state), target: rootStack.key });
}

/** Whether a step leaves the business or the session behind. No unsaved form may hold it up. */
export function leavesTheBusiness({ type, payload }: NavigationAction): boolean {
  return type === "RESET" || (payload !== undefined && "name" in payload && payload.name === "onboarding");
}
