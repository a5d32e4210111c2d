/*
 * Checks the list through which the user pages, the picture that stands for a version, the version
 * labels, and the reasons for refusing a draft. The helpers are pure, so plain partial records are
 * enough.
 */
import type { StudioCandidate, StudioGeneration } from "@/domain/studio/run";
import {
  findDefaultLatestCandidateIndex,
  flattenSocialGenerations,
  socialVersionLabel,
  validateSocialStudioDraft,
} from "./version-helpers";

/**
 * Leaving out `url` gives no asset at all, whereas "" gives an asset without an address. Neither
 * counts as finished, even when the status is COMPLETED.
 */
const candidate = (id: string, status: string, url?: string) =>
  ({ id, status, outputAsset: url === undefined ? null : { id, url } }) as StudioCandidate;
const generation = (versionIndex: number, ...candidates: StudioCandidate[]) =>
  ({ versionIndex, status: "RUNNING", candidates }) as StudioGeneration;

test("a new version is shown by its first finished picture, else by its first", () => {
  const entries = flattenSocialGenerations([
    generation(1, candidate("a", "COMPLETED", "/a"), candidate("b", "FAILED")),
    generation(2),
    generation(
      3,
      candidate("c", "RUNNING"),
      candidate("d", "COMPLETED", ""),
      candidate("e", "COMPLETED", "/e"),
    ),
    generation(4, candidate("f", "QUEUED"), candidate("g", "COMPLETED", "")),
  ]);
  expect(entries.map((entry) => [entry.versionIndex, entry.candidate.id].join())).toEqual([
    "1,a",
    "1,b",
    "3,c",
    "3,d",
    "3,e",
    "4,f",
    "4,g",
  ]);
  // Version 2 has no pictures, hence -1. Version 3 starts at index 2, but c is running and d has
  // no address, so e at 4 wins. Version 4 has nothing finished and falls back to f at 5.
  expect([1, 2, 3, 4].map((version) => findDefaultLatestCandidateIndex(entries, version))).toEqual([
    0, -1, 4, 5,
  ]);
  expect([3, 4, 12].map(socialVersionLabel)).toEqual(["نسخه سوم", "نسخه ۴", "نسخه ۱۲"]);
});

// The order of the checks matters: five ids with a duplicate are reported as too many, not as
// repeated.
test.each([
  [{ inputAssetIds: [] }, "بین یک تا چهار"],
  [{ inputAssetIds: ["a", "a", "b", "c", "d"] }, "بین یک تا چهار"],
  [{ inputAssetIds: ["a", "a"], presetId: "p" }, "تکراری"],
  [{ inputAssetIds: ["a"], presetId: "p", prompt: "ب".repeat(8001) }, "۸۰۰۰"],
  [{ inputAssetIds: ["a"], prompt: "  " }, "یک نمونه یا توضیح"],
  [{ inputAssetIds: ["a"], prompt: "ب".repeat(8000) }, null],
  [{ inputAssetIds: ["a"], presetId: "p" }, null],
])("what is missing for a post: %#", (draft, reason) => {
  expect(validateSocialStudioDraft(draft)).toEqual(
    reason === null ? { ok: true } : { ok: false, reason: expect.stringContaining(reason) },
  );
});
