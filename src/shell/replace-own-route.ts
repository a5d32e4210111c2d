import type { NavigationProp, NavigationState, ParamListBase } from "expo-router/react-navigation";
import { StackActions } from "expo-router/react-navigation";

/**
 * Replaces the "index" screen of this navigator, even if another screen is open above it. The router's own `replace`
 * would replace the topmost screen, such as the order that a tapped notification has just opened.
 */
export function replaceOwnRoute(
  navigation: {
    getState: () => NavigationState | undefined;
    dispatch: NavigationProp<ParamListBase>["dispatch"];
  },
  path: string,
) {
  const [name, screen] = path.split("/").filter(Boolean);
  const state = navigation.getState();
  const own = state?.routes.find((route) => route.name === "index");
  navigation.dispatch({
    ...StackActions.replace(name, screen ? { screen } : undefined),
    source: own?.key,
    target: state?.key,
  });
}
