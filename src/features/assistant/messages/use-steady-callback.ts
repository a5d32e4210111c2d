import { useCallback, useLayoutEffect, useRef } from "react";

/**
 * Returns a function with a stable identity that calls the latest callback. The chat screen often rerenders while an
 * answer is being written, but its finished messages must not rerender each time.
 */
export function useSteadyCallback<Args extends unknown[], Result>(callback?: (...args: Args) => Result) {
  const latest = useRef(callback);
  useLayoutEffect(() => {
    latest.current = callback;
  });
  return useCallback((...args: Args) => latest.current?.(...args), []);
}
