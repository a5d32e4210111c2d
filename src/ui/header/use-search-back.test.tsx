import { act, fireEvent, render, screen } from "@testing-library/react";
import { ExpoRoot, router, Stack } from "expo-router";
import { useState } from "react";
import { BackHandler, Text } from "react-native";
import { MobileListHeader } from "./list-header";

/** The listeners of Android's back button, which a browser lacks. */
const listeners: (() => unknown)[] = [];
/** As on Android, the newest listener comes first, and the page is left if none of them returns true. */
const leavesPage = async () => {
  let isLeft = true;
  await act(async () => {
    isLeft = !listeners.findLast((listener) => listener());
  });
  return isLeft;
};
const listen = (listener: () => unknown) => {
  listeners.push(listener);
  return { remove: () => void listeners.splice(listeners.indexOf(listener), 1) };
};

function List() {
  const [query, setQuery] = useState("");
  const [isOpen, setIsOpen] = useState(false);
  const state = { searchQuery: query, onSearchChange: setQuery, searchOpen: isOpen };
  return <MobileListHeader title="مشتریان" {...state} onSearchOpenChange={setIsOpen} />;
}
const files: Record<string, () => React.ReactNode> = {
  "./_layout.tsx": () => <Stack screenOptions={{ headerShown: false }} />,
  "./index.tsx": List,
  "./customer.tsx": () => <Text>customer</Text>,
};
const context = Object.assign((file: string) => ({ default: files[file] }), {
  keys: () => Object.keys(files),
  resolve: (file: string) => file,
  id: "routes",
});

test("Android's back button closes a search before it leaves the page, but after a sheet above it", async () => {
  jest
    .spyOn(BackHandler, "addEventListener")
    .mockImplementation((_, listener) => listen(listener as () => boolean));
  render(<ExpoRoot context={context} location="/" />);
  const open = await screen.findByLabelText("جستجو در مشتریان");
  expect(await leavesPage()).toBe(true);

  await act(async () => open.click());
  const closeSheet = jest.fn(() => true);
  const sheet = listen(closeSheet);
  fireEvent.change(screen.getByRole("textbox"), { target: { value: "رضا" } });
  expect(await leavesPage()).toBe(false);
  expect(closeSheet).toHaveBeenCalled();
  sheet.remove();

  await act(async () => router.push("/customer"));
  expect(await leavesPage()).toBe(true);
  await act(async () => router.back());
  expect(screen.getByDisplayValue("رضا")).toBeTruthy();
  expect(await leavesPage()).toBe(false);
  expect(screen.queryByDisplayValue("رضا")).toBeNull();
  expect(await leavesPage()).toBe(true);
});
