import type { NavigationAction, NavigationContainerRef, ParamListBase } from "expo-router/react-navigation";
import { CommonActions } from "expo-router/react-navigation";

type Container = Pick<NavigationContainerRef<ParamListBase>, "getRootState" | "dispatch">;

let container: Container | null = null;

export function setNavigationContainer(next: Container) {
  container = next;
}

/** Replaces all open screens with the landing route, which then opens the right screen for the current business. */
export function replaceWithLanding() {
  replaceAllScreens({ name: "index" });
}

/** Replaces all open screens with the sign-in screen or the business selection. */
export function replaceWithOnboarding(screen: "index" | "select-business") {
  replaceAllScreens({ name: "onboarding", params: { screen } });
}

/** Replaces all open screens with the camera for photographing the shop's shelves. */
export function replaceWithCamera() {
  replaceAllScreens({ name: "capture", params: { screen: "camera" } });
}

function replaceAllScreens(route: { name: string; params?: object }) {
  // The router's container has a single screen, which holds the app's own stack.
  const rootStack = container?.getRootState()?.routes[0]?.state;
  if (rootStack?.stale !== false) return;
  // Pass the complete state: the router loses a partial one if another navigation follows immediately.
  const state = { ...rootStack, index: 0, routes: [route] };
  container?.dispatch({ ...CommonActions.reset(state), target: rootStack.key });
}

/** Whether a navigation action leaves the current business or session. An unsaved form must not block it. */
export function leavesTheBusiness({ type, payload }: NavigationAction): boolean {
  return type === "RESET" || (payload !== undefined && "name" in payload && payload.name === "onboarding");
}
