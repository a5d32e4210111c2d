/**
 * Screen options for pages with other swipe gestures: the swipe back must start at the edge, while iOS 26 otherwise
 * accepts it from anywhere. Set them on the page's route folder too, since iOS passes the swipe on to the parent stack.
 */
export const EDGE_SWIPE = { gestureResponseDistance: { end: 40 } };
