/*
 * Tests when a record form may be left. It mounts a small route tree, pushes the form on top of
 * the finance page, and then tries to leave it in different ways. The rendered form hands its exit
 * controls and its state setter to module variables, so a test can change the form and read the
 * outcome from outside.
 */
import { act, render, screen } from "@testing-library/react";
import { ExpoRoot, router, Stack, useNavigationContainerRef } from "expo-router";
import { useEffect, useState } from "react";
import { Text } from "react-native";
import { replaceWithLanding, setNavigationContainer } from "@/core/navigation/landing";
import { useRecordFormExit } from "./use-record-form-exit";

/**
 * Replaced on each render of `Form`, so a test has to read it afresh after `act` instead of
 * keeping a copy.
 */
let exit: ReturnType<typeof useRecordFormExit>;
let setForm: (form: { dirty: boolean; busy: boolean }) => void;

function Form() {
  const [form, set] = useState({ dirty: true, busy: false });
  setForm = set;
  exit = useRecordFormExit(form);
  return <Text>form</Text>;
}
/**
 * Registers the navigation container, since `replaceWithLanding` is called from outside the
 * components.
 */
function Layout() {
  const container = useNavigationContainerRef();
  useEffect(() => setNavigationContainer(container), [container]);
  return <Stack />;
}
const page = (name: string) => () => <Text>{name}</Text>;
const files: Record<string, () => React.ReactNode> = {
  "./_layout.tsx": Layout,
  "./index.tsx": page("landing"),
  "./onboarding/_layout.tsx": () => <Stack />,
  "./onboarding/index.tsx": page("sign-in"),
  "./finance/_layout.tsx": () => <Stack />,
  "./finance/index.tsx": page("finance home"),
  "./finance/record.tsx": Form,
};
/**
 * Has the shape of a `require.context` function, from which Expo Router reads its routes: callable
 * with a file name, and listing the files through `keys`.
 */
const context = Object.assign((file: string) => ({ default: files[file] }), {
  keys: () => Object.keys(files),
  resolve: (file: string) => file,
  id: "routes",
});

beforeEach(async () => {
  render(<ExpoRoot context={context} location="/finance" />);
  await screen.findByText("finance home");
  // Pushed and not opened directly, so that there is a finance page to go back to.
  await act(async () => router.push("/finance/record"));
  await screen.findByText("form");
});

const isOpen = () => screen.queryByText("form") !== null;

test("a form with something in it asks before it goes", async () => {
  await act(async () => router.back());
  expect([isOpen(), exit.confirmOpen]).toEqual([true, true]);
  await act(async () => exit.setConfirmOpen(false));
  // A busy form stays open without a question: neither going back nor `requestClose` opens the
  // dialog.
  await act(async () => setForm({ dirty: true, busy: true }));
  await act(async () => router.back());
  act(() => exit.requestClose());
  expect([isOpen(), exit.confirmOpen]).toEqual([true, false]);
  await act(async () => setForm({ dirty: true, busy: false }));
  // `leave` goes without asking again, although the form is still dirty.
  await act(async () => exit.leave());
  expect(isOpen()).toBe(false);
  await screen.findByText("finance home");
});

test.each([
  ["the session ends", () => router.replace("/onboarding"), "sign-in"],
  ["the business changes", replaceWithLanding, "landing"],
])("nothing holds the form when %s, not even a request", async (_, leave, next) => {
  // In the test above, this state held the form against both going back and `requestClose`.
  // Replacing the route has to get through all the same.
  await act(async () => setForm({ dirty: true, busy: true }));
  await act(async () => leave());
  await screen.findByText(next);
  expect(isOpen()).toBe(false);
});
