import { act, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { Platform, Pressable, TextInput } from "react-native";
import { useAfterCorrection } from "./use-after-correction";

const sent: string[] = [];

function Composer() {
  const [text, setText] = useState("");
  const send = useAfterCorrection(() => {
    if (text) sent.push(text);
    setText("");
  });
  return (
    <>
      <TextInput value={text} onChangeText={setText} />
      <Pressable role="button" onPress={send} />
    </>
  );
}

const type = (text: string) => fireEvent.change(screen.getByRole("textbox"), { target: { value: text } });
const press = () => fireEvent.click(screen.getByRole("button"));
const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test("an iPhone sends a message once, with the correction that comes after the press", () => {
  jest.useFakeTimers();
  jest.replaceProperty(Platform, "OS", "ios");
  render(<Composer />);
  type("salm");
  press();
  wait(20);
  type("salam");
  press();
  wait(100);
  press();
  wait(100);
  expect(sent).toEqual(["salam"]);
  expect(screen.getByRole("textbox")).toHaveProperty("value", "");
});
