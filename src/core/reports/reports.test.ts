/*
 * Checks the rules that decide what a phone hears about new builds and updates, and what its
 * analytics events may carry. The first table feeds replies and installed build numbers straight
 * into `statusFromPayload`. The second goes through `refreshBinaryStatus` and a test service, so
 * it also shows whether a request was made at all.
 */
import { Platform } from "react-native";
import { startService } from "../../../test/service";
import { stripUrlQueries } from "./analytics";
import { EMPTY_BINARY_STATUS, isCriticalUpdate, statusFromPayload } from "./binary-status";
import { refreshBinaryStatus } from "./updates";

const apkUrl = "https://parmel.example/app.apk";

// Build numbers arrive as text or as numbers, so the rows mix both. Without `apkUrl` a build can
// still be blocked, but it gets no nudge.
it.each([
  ["is no longer supported", "40", { minSupportedBuildNumber: 41, latestBuildNumber: 50, apkUrl }, "blocked"],
  ["is no longer supported and has no download", 40, { minSupportedBuildNumber: "41" }, "blocked"],
  ["has a successor", "40", { minSupportedBuildNumber: 40, latestBuildNumber: "41", apkUrl }, "nudge"],
  ["has a successor without a download", "40", { latestBuildNumber: 41 }, "current"],
  ["is the latest", "41", { latestBuildNumber: 41, apkUrl }, "current"],
  ["has an unknown number", null, { minSupportedBuildNumber: 41, latestBuildNumber: 41, apkUrl }, "current"],
  [
    "meets a reply without numbers",
    "40",
    { minSupportedBuildNumber: 0, latestBuildNumber: "", apkUrl },
    "current",
  ],
])("a build that %s", (_, installed, payload, expected) => {
  const status = statusFromPayload(payload, installed);
  const kind = status.blocked ? "blocked" : status.nudge ? "nudge" : "current";
  expect(kind).toBe(expected);
  // Compares the whole object, so a download address left over in a "current" status fails too.
  if (kind === "current") expect(status).toEqual(EMPTY_BINARY_STATUS);
});

it.each([
  ["android", ["GET /v0/updates/latest-binary?platform=android&channel=production"]],
  ["ios", []],
] as const)("what the service says of Android's builds is nothing to a phone with %s", async (os, calls) => {
  jest.replaceProperty(Platform, "OS", os);
  const app = startService();
  expect(await refreshBinaryStatus()).toEqual(EMPTY_BINARY_STATUS);
  // Both platforms end with the empty status, so only the list of requests tells them apart.
  expect(app.calls()).toEqual(calls);
  // Puts the real `Platform.OS` back for the tests that follow.
  jest.restoreAllMocks();
});

it("only a new update with the mark itself is critical", () => {
  const manifest = (critical: unknown) => ({ extra: { parmel: { critical } } });
  // The text "true" does not count as the mark, and neither does a marked rollback.
  expect(isCriticalUpdate({ type: "new", manifest: manifest(true) })).toBe(true);
  expect(isCriticalUpdate({ type: "new", manifest: manifest("true") })).toBe(false);
  expect(isCriticalUpdate({ type: "rollback", manifest: manifest(true) })).toBe(false);
  expect(isCriticalUpdate(undefined)).toBe(false);
});

it("no query of an address leaves the phone", () => {
  const properties = {
    url: "parmel://capture?code=secret#x",
    page: "https://my.parmel.example/a#token",
    path: "/orders?tab=other",
    text: "see https://a.example?b",
    amount: 5,
  };
  // `url` and `page` are cut at the first "?" or "#". The bare path, the sentence with an address
  // in it and the number stay as they are.
  expect(stripUrlQueries({ event: "e", properties })).toEqual({
    event: "e",
    properties: { ...properties, url: "parmel://capture", page: "https://my.parmel.example/a" },
  });
});
