/**
 * Screen options for pages with their own swipe gestures: a swipe back must then start at the edge of the screen, while
 * iOS 26 otherwise accepts it anywhere. Set these options on the page's route folder too, because iOS passes the swipe
 * on to the parent stack.
 */
export const EDGE_SWIPE = { gestureResponseDistance: { end: 40 } };
