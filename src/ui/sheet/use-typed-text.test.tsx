/*
 * Types a letter into an input inside a portal and checks which values that input was given on the
 * way. The form either keeps the text or strips all but digits. The input records its value after
 * each render, and its change handler, in variables outside the components, which the test reads.
 */
import { act, render } from "@testing-library/react";
import { Portal, PortalHost } from "heroui-native/portal";
import { useLayoutEffect, useState } from "react";
import { useTypedText } from "./use-typed-text";

type InputProps = Parameters<typeof useTypedText>[0];

/** The `value` of the input at each render. */
let held: unknown[] = [];
let type: InputProps["onChangeText"];

function Input(props: InputProps) {
  const { value, onChangeText } = useTypedText(props);
  useLayoutEffect(() => {
    held.push(value);
    type = onChangeText;
  });
  return null;
}

function Sheet({ takesDigitsOnly }: { takesDigitsOnly: boolean }) {
  const [text, setText] = useState("1");
  return (
    <Portal name="sheet">
      <Input
        value={text}
        onChangeText={(next) => setText(takesDigitsOnly ? next.replace(/\D/g, "") : next)}
      />
    </Portal>
  );
}

test.each([
  ["is never taken back", false, ["1a"]],
  ["goes when the form refuses it", true, ["1a", "1"]],
])("a letter typed in a sheet %s", (_, takesDigitsOnly, texts) => {
  render(
    <>
      <Sheet takesDigitsOnly={takesDigitsOnly} />
      <PortalHost />
    </>,
  );
  // Drops the values of the first render, so that only those after the typing count.
  held = [];
  act(() => type?.("1a"));
  // Renders with an equal value count once. A "1" before "1a" would mean that the letter was taken
  // back.
  expect([...new Set(held)]).toEqual(texts);
});
