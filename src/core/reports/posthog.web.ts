/** No analytics in a browser, where the app is only for development and demonstrations. The library is not loaded. */
export const loadPostHog = () => null;
