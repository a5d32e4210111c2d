/** In a browser the app is for development and demonstrations: nothing is counted, and nothing loaded for it. */
export const loadPostHog = () => null;
