import { renderHook } from "@testing-library/react";

/** Returns what a screen would get from this hook at the moment. */
export function readHook<T>(hook: () => T): T {
  const { result, unmount } = renderHook(hook);
  unmount();
  return result.current;
}
