/**
 * iOS 26 goes back by a swipe from anywhere. Where a finger slides for something else, it has to begin at the edge: on
 * that page and on its folder, which an iPhone gives the swipe to next.
 */
export const EDGE_SWIPE = { gestureResponseDistance: { end: 40 } };
