import { NO_BREAK_SPACE } from "@/domain/money/format";

type Shown = string | null | undefined | false;

/**
 * Returns the `accessibilityValue` of a button with an accessibility label: the `shown` texts that the label lacks. A
 * screen reader would otherwise skip them, since on a phone the label replaces all text inside the button.
 */
export function spokenValue(label: string, ...shown: Shown[]) {
  const plain = (text?: string | null) => (text ?? "").replaceAll(NO_BREAK_SPACE, " ").trim();
  const rest = shown.filter((text) => text && !plain(label).includes(plain(text)));
  return rest.length > 0 ? { text: rest.join("، ") } : undefined;
}
