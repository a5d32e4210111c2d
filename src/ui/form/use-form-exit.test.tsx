import { act, render, screen } from "@testing-library/react";
import { ExpoRoot, router, Stack, useNavigationContainerRef } from "expo-router";
import { HeroUINativeProvider } from "heroui-native";
import { useEffect, useState } from "react";
import { Text } from "react-native";
import { replaceWithLanding, setNavigationContainer } from "@/core/navigation/landing";
import { type FormExit, useFormExit } from "./use-form-exit";

type State = { isUnsaved: boolean; isBusy?: boolean; keepsDraft?: boolean };
const onDiscard = jest.fn();
let exit: FormExit;
let setForm: (form: State) => void;

function Form() {
  const [form, set] = useState<State>({ isUnsaved: true });
  setForm = set;
  exit = useFormExit({ ...form, onDiscard });
  return (
    <>
      <Text>form</Text>
      {exit.question}
    </>
  );
}
const Screens = () => <Stack screenOptions={{ headerShown: false }} />;
function Layout() {
  const container = useNavigationContainerRef();
  useEffect(() => setNavigationContainer(container), [container]);
  return (
    <HeroUINativeProvider config={{ devInfo: { stylingPrinciples: false } }}>
      <Screens />
    </HeroUINativeProvider>
  );
}
const page = (name: string) => () => <Text>{name}</Text>;
const files: Record<string, () => React.ReactNode> = {
  "./_layout.tsx": Layout,
  "./index.tsx": page("landing"),
  "./onboarding/_layout.tsx": Screens,
  "./onboarding/index.tsx": page("sign-in"),
  "./list/_layout.tsx": Screens,
  "./list/index.tsx": page("list"),
  "./list/form.tsx": Form,
  "./list/other.tsx": page("other"),
};
const context = Object.assign((file: string) => ({ default: files[file] }), {
  keys: () => Object.keys(files),
  resolve: (file: string) => file,
  id: "routes",
});

beforeEach(async () => {
  onDiscard.mockClear();
  render(<ExpoRoot context={context} location="/list" />);
  await screen.findByText("list");
  await act(async () => router.push("/list/form"));
  await screen.findByText("form");
});

const isOpen = () => screen.queryByText("form") !== null;
const isAsked = () => screen.queryByText("خروج از صفحه") !== null;
const answer = (label: string) => act(async () => screen.getByLabelText(label).click());

test.each([
  ["the phone's way back", () => router.back()],
  ["the close button", () => exit.close()],
])("%s asks before unsaved work is lost", async (_, leave) => {
  await act(async () => setForm({ isUnsaved: true, isBusy: true }));
  await act(async () => leave());
  expect([isOpen(), isAsked()]).toEqual([true, false]);

  await act(async () => setForm({ isUnsaved: true }));
  await act(async () => leave());
  await answer("خیر");
  expect([isOpen(), onDiscard.mock.calls.length]).toEqual([true, 0]);
  await act(async () => leave());
  await answer("بله");
  expect([isOpen(), onDiscard.mock.calls.length]).toEqual([false, 1]);
});

test("the phone's way back leaves a kept draft without a question", async () => {
  await act(async () => setForm({ isUnsaved: true, keepsDraft: true }));
  await act(async () => router.back());
  expect([isOpen(), onDiscard.mock.calls.length]).toEqual([false, 0]);
});

test("a form that was saved under another screen goes once it is in front again", async () => {
  await act(async () => setForm({ isUnsaved: true, isBusy: true }));
  await act(async () => router.push("/list/other"));
  await act(async () => exit.finish());
  await screen.findByText("other");
  await act(async () => router.back());
  await screen.findByText("list");
  expect([isOpen(), onDiscard.mock.calls.length]).toEqual([false, 0]);
});

test.each([
  ["the session ends", () => router.replace("/onboarding"), "sign-in"],
  ["the business changes", replaceWithLanding, "landing"],
])("nothing holds the form when %s, not even a request", async (_, leave, next) => {
  await act(async () => setForm({ isUnsaved: true, isBusy: true }));
  await act(async () => leave());
  await screen.findByText(next);
  expect(isOpen()).toBe(false);
});
