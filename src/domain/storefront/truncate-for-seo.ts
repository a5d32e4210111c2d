/** Shortens a text to at most `max` characters, including the ellipsis, and cuts between words if possible. */
export function truncateForSeo(text: string, max: number): string {
  const characters = [...text];
  if (characters.length <= max) return text;
  if (max <= 0) return "";
  const kept = characters.slice(0, max - 1);
  const lastSpace = kept.findLastIndex((character) => /\s/.test(character));
  const whole = lastSpace < 0 ? kept : kept.slice(0, lastSpace);
  return `${whole.join("").replace(/[\s\u200c]+$/, "")}…`;
}
