import { NO_BREAK_SPACE } from "@/domain/money/format";

type Shown = string | null | undefined | false;

/**
 * `accessibilityValue` of a button with a label: on a phone the label takes the place of all that is written inside,
 * and what else it shows would be silent.
 */
export function spokenValue(label: string, ...shown: Shown[]) {
  const plain = (text?: string | null) => (text ?? "").replaceAll(NO_BREAK_SPACE, " ").trim();
  const rest = shown.filter((text) => text && !plain(label).includes(plain(text)));
  return rest.length > 0 ? { text: rest.join("، ") } : undefined;
}
