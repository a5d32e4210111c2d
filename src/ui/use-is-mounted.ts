import { useCallback, useEffect, useRef } from "react";

/** For late results: returns a function that tells whether the component is still mounted. */
export function useIsMounted(): () => boolean {
  const isHere = useRef(true);
  useEffect(() => {
    // In development, Fast Refresh runs the cleanup and then this effect again, without unmounting.
    isHere.current = true;
    return () => {
      isHere.current = false;
    };
  }, []);
  return useCallback(() => isHere.current, []);
}
