import { useCallback, useLayoutEffect, useRef } from "react";

/**
 * One function for the life of a view, which calls the callback given last. A screen is drawn anew with every word of
 * an answer; its finished messages must not be.
 */
export function useSteadyCallback<Args extends unknown[], Result>(callback?: (...args: Args) => Result) {
  const latest = useRef(callback);
  useLayoutEffect(() => {
    latest.current = callback;
  });
  return useCallback((...args: Args) => latest.current?.(...args), []);
}
