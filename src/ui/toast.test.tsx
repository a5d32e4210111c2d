/*
 * Checks the toast texts and, in a rendered app, two behaviours: toasts requested in the
 * background wait for the user's return, and a swipe closes a toast. The rendered tests call the
 * shared Toast object, which reaches the screen only through the mounted ToastManager.
 */
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { HeroUINativeProvider } from "heroui-native";
import { View } from "react-native";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { GENERIC_ERROR_MESSAGE, NETWORK_ERROR_MESSAGE } from "@/core/errors";
import { noticeSwipes, Toast, ToastManager, type ToastRequest, toastTexts } from "./toast";

const PERSIAN = "موجودی کافی نیست.";

test.each<[ToastRequest, ReturnType<typeof toastTexts>]>([
  ["ذخیره شد", { title: "ذخیره شد" }],
  [{ type: "success", text1: "Saved" }, { title: "Saved" }],
  [
    { type: "info", text1: "پاک شد", text2: "فرم پاک شد" },
    { title: "پاک شد", description: "فرم پاک شد" },
  ],
  [
    { type: "error", text1: "خطا", text2: NETWORK_ERROR_MESSAGE },
    { title: "خطا", description: NETWORK_ERROR_MESSAGE },
  ],
  [{ type: "error", text1: "Internal Server Error" }, { title: GENERIC_ERROR_MESSAGE }],
  [{ type: "error", text1: "Bad Request", text2: PERSIAN }, { title: PERSIAN }],
  [{ type: "error", text1: "خطا", text2: "SQLSTATE 23505" }, { title: "خطا" }],
  [{ type: "warning", text2: PERSIAN }, { description: PERSIAN }],
  [{ type: "error", text1: PERSIAN, text2: PERSIAN }, { title: PERSIAN }],
  [{ type: "error" }, { title: GENERIC_ERROR_MESSAGE }],
])("a toast of %p says %p", (request, texts) => {
  expect(toastTexts(request)).toEqual(texts);
});

// Restores the real timers even when a test fails midway; the swipe test relies on them.
afterEach(() => jest.useRealTimers());

const openApp = () =>
  render(
    <SafeAreaProvider>
      <HeroUINativeProvider config={{ devInfo: { stylingPrinciples: false } }}>
        <ToastManager />
        <View testID="app" {...noticeSwipes} />
      </HeroUINativeProvider>
    </SafeAreaProvider>,
  );

test("notices that come while the app is away wait until the user is back, and each has its time", async () => {
  jest.useFakeTimers();
  openApp();
  // AppState on the web follows the document's visibility, so Toast.show now queues its requests.
  const visibility = jest.spyOn(document, "visibilityState", "get").mockReturnValue("hidden");
  act(() => void Toast.show({ text1: "پیام ارسال نشد", duration: 500 }));
  act(() => void Toast.show({ text1: "فروش ثبت نشد", duration: 500 }));
  expect(screen.queryByText("فروش ثبت نشد")).toBeNull();
  visibility.mockRestore();
  // On return the durations are added up: the first toast gets 500 + 500 = 1000 ms, the second 500
  // ms. The second covers the first and expires earlier, which leaves the first 500 ms of its own.
  act(() => void document.dispatchEvent(new Event("visibilitychange")));
  expect(screen.getByText("فروش ثبت نشد")).toBeTruthy();
  await waitFor(() => expect(screen.queryByText("فروش ثبت نشد")).toBeNull());
  expect(screen.getByText("پیام ارسال نشد")).toBeTruthy();
});

test("a swipe that begins on a notice sends it away, a tap does not", async () => {
  openApp();
  // The long duration keeps the toast from expiring by itself during the test.
  act(() => void Toast.show({ text1: "کالا حذف شد", duration: 60_000 }));
  const touch = (y: number) => ({ changedTouches: [{ identifier: 1, pageX: 0, pageY: y }] });
  const app = screen.getByTestId("app");
  const begin = async () => {
    fireEvent.touchStart(app, touch(0));
    // Wait until the position of the toast has been measured.
    await act(async () => new Promise((measured) => setTimeout(measured)));
  };

  await begin();
  // A move of 3 stays under the swipe threshold of 16, so this counts as a tap. The end of a touch
  // also forgets the touched toast, hence the second begin().
  fireEvent.touchEnd(app, touch(-3));
  expect(screen.getByText("کالا حذف شد")).toBeTruthy();
  await begin();
  fireEvent.touchEnd(app, touch(-30));
  await waitFor(() => expect(screen.queryByText("کالا حذف شد")).toBeNull());
});
