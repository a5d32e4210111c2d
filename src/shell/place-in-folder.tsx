import type { NavigationState } from "expo-router/react-navigation";
import { type ReactNode, useEffect } from "react";

type ScreenNavigation = { getState: () => NavigationState; setParams: (params: object) => void };

/**
 * Keeps the address of a start inside a folder ("/branch/2"). The gates may hold the folder back until the router
 * has written the address without its inner part, and the router takes no notice when the folder appears.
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
