import type { NavigationContainerRef, ParamListBase } from "expo-router/react-navigation";
import { CommonActions } from "expo-router/react-navigation";

type Container = Pick<NavigationContainerRef<ParamListBase>, "getRootState" | "dispatch">;

let container: Container | null = null;

export function setNavigationContainer(next: Container) {
  container = next;
}

/** Leaves every open screen for the landing route, which decides anew where the current business belongs. */
export function replaceWithLanding() {
  // The router keeps the app's own stack as the only screen of its container.
  const rootStack = container?.getRootState()?.routes[0]?.state;
  if (!rootStack?.key) return;
  container?.dispatch({
    ...CommonActions.reset({ index: 0, routes: [{ name: "index" }] }),
    target: rootStack.key,
  });
}
