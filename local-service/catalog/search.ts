import { buildFoldedKey } from "@/domain/text/persian";

/** Whether all words of the search are found in the texts, whatever keyboard they were typed on. */
export function matches(search: string | undefined, ...texts: (string | null | undefined)[]): boolean {
  const words = (search ?? "")
    .split(/[\s(),،]+/)
    .map(buildFoldedKey)
    .filter(Boolean);
  if (words.length === 0) return true;
  const text = texts.map((one) => buildFoldedKey(one ?? "")).join(" ");
  return words.every((word) => text.includes(word));
}
