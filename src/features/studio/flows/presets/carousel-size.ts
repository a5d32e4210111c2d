const GAP = 12;

/** Returns the size and spacing of the cards, which are large but leave the neighbouring cards partly visible. */
export function carouselSize(window: { width: number; height: number }, aspectRatio: number) {
  const isWide = aspectRatio > 1.4;
  const heightLimit = Math.round(0.4 * window.height);
  const widthLimit = Math.min(Math.round(window.width * (isWide ? 0.84 : 0.64)), isWide ? 460 : 300);
  const width = Math.min(widthLimit, Math.round(heightLimit * aspectRatio));
  return {
    width,
    height: Math.round(width / aspectRatio),
    gap: GAP,
    /** Scroll distance from one card to the next. */
    interval: width + GAP,
    /** Space before the first card and after the last one, so that these can be centred on the screen, too. */
    inset: Math.round((window.width - width) / 2),
  };
}

export type CarouselSize = ReturnType<typeof carouselSize>;
