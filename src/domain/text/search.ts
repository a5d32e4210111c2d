import { buildFoldedKey } from "./persian";

/** Returns a key for comparing names, however they were typed. An empty key must not count as a match. */
export const searchKey = (text: string) =>
  buildFoldedKey(text)
    .replace(/\p{Cf}/gu, "")
    .replaceAll("آ", "ا");

/** Whether all words of the search are found in the texts, in any order. An empty search finds everything. */
export function matches(search: string | null | undefined, ...texts: (string | null | undefined)[]): boolean {
  const words = (search ?? "")
    .split(/[\s(),،]+/)
    .map(searchKey)
    .filter(Boolean);
  if (words.length === 0) return true;
  const text = texts.map((one) => searchKey(one ?? "")).join(" ");
  return words.every((word) => text.includes(word));
}
