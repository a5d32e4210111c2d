import type { NavigationState } from "expo-router/react-navigation";
import { type ReactNode, useEffect } from "react";

type ScreenNavigation = { getState: () => NavigationState; setParams: (params: object) => void };

/**
 * Keeps the browser's URL if the app starts at a screen inside a folder, such as "/branch/2". If the route gates delay
 * the folder, the router shortens the URL to "/branch", and does not correct it when the folder appears. An empty
 * `setParams` makes the router write the URL again.
 */
export function PlaceInFolder({
  navigation,
  children,
}: {
  navigation: ScreenNavigation;
  children: ReactNode;
}) {
  useEffect(() => {
    const startedInside = navigation.getState().routes.some((route) => route.state?.stale);
    if (startedInside) navigation.setParams({});
  }, [navigation]);
  return children;
}
