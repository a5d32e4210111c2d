const SIDE_MARGINS = 40;
const MAX_WIDTH = 420;
const MAX_SHARE_OF_HEIGHT = 0.52;

/** Returns the largest frame with this aspect ratio that leaves room for the buttons below it. */
export function resultFrame(window: { width: number; height: number }, aspectRatio: number) {
  const width = Math.min(window.width - SIDE_MARGINS, MAX_WIDTH);
  const maxHeight = MAX_SHARE_OF_HEIGHT * window.height;
  return width / aspectRatio > maxHeight
    ? { width: maxHeight * aspectRatio, height: maxHeight }
    : { width, height: width / aspectRatio };
}
