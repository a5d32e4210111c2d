/** Returns the card width for each row, chosen so that part of the next card is visible at the edge. */
export function studioCardWidths(windowWidth: number) {
  const content = windowWidth - 32;
  const cards = content - 20;
  return {
    story: Math.round(Math.min(124, cards / 3.2)),
    post: Math.round(Math.min(164, (content - 10) / 2.3)),
    staging: Math.round(Math.min(150, cards / 2.6)),
    banner: Math.round(content * 0.82),
  };
}
