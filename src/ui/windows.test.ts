/*
 * Opens a sheet with a list over it, runs `closeWindows`, and compares its result and the names
 * still in `open`.
 */
import { renderHook } from "@testing-library/react";
import { closeWindows, keepWindow, useWindow } from "./windows";

let open: string[];

function openWindow(name: string, onBack?: () => void) {
  const close = () => {
    open = open.filter((one) => one !== name);
    window.unmount();
  };
  const window = renderHook(() => useWindow(true, onBack ?? close));
  open.push(name);
}

// In the third case the list closes, then the sheet's back action opens a question: two windows
// where one was, so `closeWindows` gives up.
test.each([
  ["all that is open goes", undefined, () => {}, []],
  ["what is being typed stays", undefined, keepWindow, ["sheet", "list"]],
  ["a question stays", () => openWindow("question"), () => {}, ["sheet", "question"]],
])("before a page opens from outside, %s", async (_, onSheetBack, type, left) => {
  open = [];
  openWindow("sheet", onSheetBack);
  openWindow("list");
  type();
  expect(await closeWindows()).toBe(left.length === 0);
  expect(open).toEqual(left);
});
