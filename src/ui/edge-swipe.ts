/**
 * Screen options for pages with their own swipe gestures. With them, a swipe back must start at the edge of the screen;
 * without them, iOS 26 accepts it anywhere. Set these options on the page's route folder too, because iOS passes the
 * swipe on to the parent stack.
 */
export const EDGE_SWIPE = { gestureResponseDistance: { end: 40 } };
