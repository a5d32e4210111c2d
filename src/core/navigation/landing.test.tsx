/*
 * Mounts a small in-memory app in the real router and checks that `replaceWithLanding` discards
 * the open screens instead of going back to the first one. `Layout` hands over the navigation
 * container, and each page logs its mounts in `mounted`, which tells a new screen from a revealed
 * one.
 */
import { act, render, screen } from "@testing-library/react";
import { ExpoRoot, router, Stack, useNavigationContainerRef } from "expo-router";
import { useEffect } from "react";
import { Text } from "react-native";
import { replaceWithLanding, setNavigationContainer } from "./landing";

const mounted: string[] = [];
const page = (name: string) => () => {
  useEffect(() => {
    mounted.push(name);
  }, []);
  return <Text>{name}</Text>;
};
function Layout() {
  const container = useNavigationContainerRef();
  useEffect(() => setNavigationContainer(container), [container]);
  return <Stack />;
}
const files: Record<string, () => React.ReactNode> = {
  "./_layout.tsx": Layout,
  "./index.tsx": page("landing"),
  "./shop/_layout.tsx": () => <Stack />,
  "./shop/index.tsx": page("shop"),
  "./shop/[id].tsx": page("product"),
};
const context = Object.assign((file: string) => ({ default: files[file] }), {
  keys: () => Object.keys(files),
  resolve: (file: string) => file,
  id: "routes",
});

it("leaves all open screens for a new landing screen", async () => {
  // No container is registered yet, so this call must do nothing.
  replaceWithLanding();
  render(<ExpoRoot context={context} location="/" />);
  await screen.findByText("landing");
  await act(async () => router.push("/shop"));
  await act(async () => router.push("/shop/5"));
  await screen.findByText("product");
  await act(async () => replaceWithLanding());
  // The second "landing" proves a fresh mount; returning to the first one would add no entry.
  expect(mounted).toEqual(["landing", "shop", "product", "landing"]);
  expect(screen.queryByText("product")).toBeNull();
  expect(router.canGoBack()).toBe(false);
});
