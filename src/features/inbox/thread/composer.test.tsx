import { act, fireEvent, render, screen } from "@testing-library/react";
import { SafeAreaInsetsContext } from "react-native-safe-area-context";
import { Composer } from "./composer";

const mockFocus: (() => void)[] = [];
jest.mock("expo-router", () => ({ useFocusEffect: (effect: () => void) => void mockFocus.push(effect) }));

const send = jest.fn();
const page = () =>
  render(
    <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
      <Composer conversationId={300} onSend={send} replyModeAvailable />
    </SafeAreaInsetsContext>,
  );

test("a reply that is changed or sent on a second page of its conversation is also changed or gone on the first", () => {
  page();
  const [first] = screen.getAllByLabelText<HTMLTextAreaElement>("متن پیام");
  const [comeBack] = mockFocus;
  fireEvent.change(first, { target: { value: "فردا می‌رسد." } });
  page();
  const [isPublic, onSecond] = screen.getAllByLabelText("پاسخ عمومی زیر پست");
  fireEvent.click(onSecond);
  act(comeBack);
  expect(isPublic.getAttribute("aria-selected")).toBe("true");
  fireEvent.click(screen.getAllByLabelText("پاسخ خصوصی (دایرکت)")[1]);
  fireEvent.click(screen.getAllByLabelText("ارسال پیام")[1]);
  expect(send).toHaveBeenCalledWith("فردا می‌رسد.", null, expect.anything());
  act(comeBack);
  expect(first.value).toBe("");
  expect(isPublic.getAttribute("aria-selected")).toBe("false");
  fireEvent.click(onSecond);
  act(comeBack);
  expect(isPublic.getAttribute("aria-selected")).toBe("false");
});

test("sending empties the field without remounting it, which would close the keyboard", () => {
  page();
  const field = screen.getByLabelText<HTMLTextAreaElement>("متن پیام");
  fireEvent.change(field, { target: { value: "بله" } });
  fireEvent.click(screen.getByLabelText("ارسال پیام"));
  expect(field.value).toBe("");
  expect(screen.getByLabelText("متن پیام")).toBe(field);
});
