import { act, renderHook } from "@testing-library/react";
import { useDaysAgo } from "./use-days-ago";

afterEach(() => jest.useRealTimers());

test.each([
  ["a picked day stays the same day", 3, [4]],
  ["yesterday moves on with the days", 1, []],
])("past midnight %s", (_, daysAgo, recounts) => {
  jest.useFakeTimers({ now: new Date("2026-12-23T23:50:00+03:30") });
  const onRecount = jest.fn();
  const { result } = renderHook(() => useDaysAgo(daysAgo, onRecount));
  expect(result.current).toBe("2026-12-23");
  act(() => jest.advanceTimersByTime(15 * 60_000));
  expect(result.current).toBe("2026-12-24");
  expect(onRecount.mock.calls.flat()).toEqual(recounts);
});
