/**
 * Screen options for pages with other swipe gestures: the swipe back must start at the edge, while iOS 26 otherwise
 * accepts it from anywhere. Set them on the page and on its route folder, to which iOS passes the swipe on.
 */
export const EDGE_SWIPE = { gestureResponseDistance: { end: 40 } };
