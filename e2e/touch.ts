import { expect, type Locator } from "@playwright/test";

/** Taps a number field, and waits until its text is selected. On a busy machine, the next key might come first. */
export async function touchNumber(field: Locator) {
  await field.click();
  const selected = () =>
    field.evaluate(({ selectionStart, selectionEnd }: HTMLInputElement) => selectionStart !== selectionEnd);
  await expect.poll(selected).toBe(true);
  return field;
}

/** Presses a button as on a phone, where the focused text field keeps the focus. `click()` would blur the field. */
export const pressKeepingFocus = (button: Locator) => button.dispatchEvent("click");
