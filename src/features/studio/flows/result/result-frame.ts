const SIDE_MARGINS = 40;
const MAX_WIDTH = 420;
const MAX_SHARE_OF_HEIGHT = 0.52;

/** The largest frame of these proportions that leaves room for what stands below it. */
export function resultFrame(window: { width: number; height: number }, aspectRatio: number) {
  const width = Math.min(window.width - SIDE_MARGINS, MAX_WIDTH);
  const maxHeight = MAX_SHARE_OF_HEIGHT * window.height;
  return width / aspectRatio > maxHeight
    ? { width: maxHeight * aspectRatio, height: maxHeight }
    : { width, height: width / aspectRatio };
}
