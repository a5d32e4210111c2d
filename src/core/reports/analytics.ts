/*
 * Reports events, users, businesses and screens to PostHog through one client, created when the
 * module loads. Without a client the reporting functions do nothing, so callers need no check.
 * Outgoing events pass through `stripUrlQueries` first. When the user changes, the client is
 * reset, so that later events are not counted for the previous user.
 */
import type { PostHog } from "posthog-react-native";
import { clearOnSwitch } from "../session/belongings";
import { loadPostHog } from "./posthog";

type Properties = Record<string, string | number | boolean | null>;

/**
 * Expo fills in these variables at build time, which requires the full `process.env.NAME` form.
 */
const PROJECT_KEY = process.env.EXPO_PUBLIC_POSTHOG_KEY?.trim();
const HOST = process.env.EXPO_PUBLIC_POSTHOG_HOST?.trim();

/** Null in a browser or a build without a key: nothing is tracked then. */
const analyticsClient: PostHog | null = PROJECT_KEY ? createClient(PROJECT_KEY) : null;

clearOnSwitch("user", () => analyticsClient?.reset());

function createClient(projectKey: string): PostHog | null {
  const posthog = loadPostHog();
  if (!posthog) return null;
  return new posthog.PostHog(projectKey, {
    host: HOST || undefined,
    flushAt: 20,
    flushInterval: 10_000,
    captureAppLifecycleEvents: true,
    // A null event is passed on as it is.
    before_send: (event) => event && stripUrlQueries(event),
  });
}

export function track(event: string, properties?: Properties) {
  analyticsClient?.capture(event, properties);
}

export function identifyUser(distinctId: string, properties?: Properties) {
  analyticsClient?.identify(distinctId, properties);
}

export function groupBusiness(businessId: string, properties?: Properties) {
  analyticsClient?.group("business", businessId, properties);
}

export function trackScreen(name: string, properties?: Properties) {
  void analyticsClient?.screen(name, properties);
}

export function trackTiming(metric: string, ms: number) {
  track("perf_timing", { metric, ms });
}

/**
 * Group 1 ends before the first `?` or `#`: a URL ending in `/orders?code=12` keeps `/orders`.
 */
const URL_WITH_QUERY = /^([a-z][a-z0-9+.-]*:\/\/[^?#\s]*)[?#]/i;

/** Removes query strings and fragments from URLs, because they may contain one-time codes and search texts. */
export function stripUrlQueries<E extends { properties?: Record<string, unknown> }>(event: E): E {
  // Collects just the properties that have to change.
  const cut = Object.entries(event.properties ?? {}).flatMap(([name, value]) => {
    const address = typeof value === "string" ? URL_WITH_QUERY.exec(value)?.[1] : undefined;
    return address === undefined ? [] : [[name, address]];
  });
  // The shortened values are spread last, so they override the originals in a copy. The event
  // passed in is not modified.
  return cut.length === 0
    ? event
    : { ...event, properties: { ...event.properties, ...Object.fromEntries(cut) } };
}
