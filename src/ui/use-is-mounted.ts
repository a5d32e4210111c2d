import { useCallback, useEffect, useRef } from "react";

/** For late results: returns a function that tells whether the component is still mounted. */
export function useIsMounted(): () => boolean {
  const isMounted = useRef(true);
  useEffect(() => {
    // In development, Fast Refresh runs the cleanup and then this effect again, without unmounting.
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);
  return useCallback(() => isMounted.current, []);
}
