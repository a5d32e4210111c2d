/*
 * Checks the branch rules as tables: first which branch a draft ends up with, then which loading
 * state a list and a failure flag give.
 */
import { resolveDraftOperationalBranchId, resolveOperationalBranchState } from "./operational-branch";

/**
 * `one` triggers the single-branch shortcut; `two` forces a real choice between 4 and 9.
 */
const [one, two] = [[{ id: 4 }], [{ id: 4 }, { id: 9 }]];

test.each([
  ["the only branch, whatever was chosen", one, 7, 9, 4],
  ["the chosen one", two, 9, 4, 9],
  ["that of the last sale", two, 0, 4, 4],
  ["none when both are gone", two, 7, Number.NaN, null],
  ["none without branches", [], 4, 4, null],
])("%s", (_, branches, currentBranchId, preferredBranchId, expected) => {
  expect(resolveDraftOperationalBranchId({ branches, currentBranchId, preferredBranchId })).toBe(expected);
});

test.each([
  [undefined, false, "loading"],
  [undefined, true, "error"],
  [[], true, "error"],
  [[], false, "empty"],
  [one, true, "ready"],
])("branches %j, failed %s: %s", (branches, hasFailed, state) => {
  expect(resolveOperationalBranchState(branches, hasFailed)).toBe(state);
});
