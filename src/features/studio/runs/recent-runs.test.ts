/*
 * Checks which runs `pickRecentRuns` shows and marks as new, with a fixed clock.
 */
import type { StudioRun, StudioRunStatus } from "@/domain/studio/run";
import { pickRecentRuns } from "./api";

const NOW = Date.parse("2026-12-01T12:00:00Z");
const run = (id: number, status: StudioRunStatus, minutesAgo = 5, output = true) =>
  ({
    id,
    status,
    updatedAt: new Date(NOW - minutesAgo * 60_000).toISOString(),
    latestOutputAsset: output ? { url: "x" } : null,
  }) as StudioRun;

test("a failure stands among the recent runs only where it was seen being made", () => {
  // Run 2 was updated 61 minutes ago, so it no longer counts as active despite its status. Run 4
  // completed without a picture. Run 1 is never unseen, because it is still active.
  const items = [
    run(1, "RUNNING"),
    run(2, "RUNNING", 61),
    run(3, "COMPLETED"),
    run(4, "COMPLETED", 5, false),
    run(5, "FAILED"),
  ];
  const ids = (seen: number[]) => {
    const { runs, unseen } = pickRecentRuns(items, new Set(seen), NOW);
    return { runs: runs.map(({ id }) => id), unseen: [...unseen] };
  };
  expect(ids([])).toEqual({ runs: [1, 3], unseen: [] });
  expect(ids([1, 4, 5])).toEqual({ runs: [1, 3, 4, 5], unseen: [4, 5] });
});
