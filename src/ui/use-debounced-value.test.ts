/*
 * Tests the debounce with fake timers and the default delay of 250 ms.
 */
import { act, renderHook } from "@testing-library/react";
import { useDebouncedValue } from "./use-debounced-value";

test("the value follows only once it has been still", () => {
  jest.useFakeTimers();
  const { result, rerender } = renderHook(({ text }) => useDebouncedValue(text), {
    initialProps: { text: "چ" },
  });
  expect(result.current).toBe("چ");
  rerender({ text: "چا" });
  act(() => jest.advanceTimersByTime(200));
  rerender({ text: "چای" });
  // The second change restarted the delay: 449 ms will have passed since the first change, but
  // only 249 since the second.
  act(() => jest.advanceTimersByTime(249));
  expect(result.current).toBe("چ");
  act(() => jest.advanceTimersByTime(1));
  expect(result.current).toBe("چای");
  jest.useRealTimers();
});
