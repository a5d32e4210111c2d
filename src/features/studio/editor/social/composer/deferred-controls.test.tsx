/*
 * Runs the deferred control hook against a small parent that can accept or refuse an edit, and
 * compares what the control shows with what the parent holds.
 */
import { act, renderHook } from "@testing-library/react";
import { useState } from "react";
import { useDeferredControlValue } from "./deferred-controls";

/**
 * `accept` decides what the parent stores for an edit: the identity function takes it over, a
 * constant refuses it.
 */
const control = (accept: (text: string) => string) =>
  renderHook(() => {
    const [value, setValue] = useState("الف");
    const [shown, change] = useDeferredControlValue(value, (text) => setValue(accept(text)));
    return { value, shown, change, reset: () => setValue("") };
  }).result;

test("a control keeps the last of quick edits, and follows its owner", () => {
  const field = control((text) => text);
  act(() => {
    field.current.change("ب");
    field.current.change("بپ");
  });
  expect(field.current).toMatchObject({ shown: "بپ", value: "بپ" });
  act(() => field.current.reset());
  expect(field.current.shown).toBe("");

  // The parent's value stays the same here, so a comparison of values alone would leave the
  // refused text on show.
  const refusing = control(() => "الف");
  act(() => refusing.current.change("ب"));
  expect(refusing.current.shown).toBe("الف");
});
