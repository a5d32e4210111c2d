import { renderHook } from "@testing-library/react";

/** What a screen would see at this moment. */
export function readHook<T>(hook: () => T): T {
  const { result, unmount } = renderHook(hook);
  unmount();
  return result.current;
}
