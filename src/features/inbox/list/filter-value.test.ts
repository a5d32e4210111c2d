import { DEFAULT_FILTER_VALUE, filterFromParams, isDefaultFilter } from "./filter-value";

test.each([
  [{ status: "RESOLVED,FOO", tags: "3,x,-1,2.5,7", needsReply: "true" }, ["RESOLVED"], [3, 7], true],
  [{ status: "FOO", needsReply: "1" }, ["OPEN", "PENDING"], [], false],
  [{}, ["OPEN", "PENDING"], [], false],
])("an address with %j filters the list", (params, statuses, tagIds, needsReply) => {
  expect(filterFromParams(params)).toEqual({ ...DEFAULT_FILTER_VALUE, statuses, tagIds, needsReply });
});

test.each([
  [{ statuses: ["PENDING", "OPEN"] as const }, true],
  [{ statuses: [] }, false],
  [{ statuses: ["OPEN", "SNOOZED"] as const }, false],
  [{ tagIds: [1] }, false],
])("%j counts as the default: %s", (change, isDefault) => {
  expect(isDefaultFilter({ ...DEFAULT_FILTER_VALUE, ...change } as never)).toBe(isDefault);
});
