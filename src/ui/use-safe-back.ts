import { type Href, useRouter } from "expo-router";
import { useCallback } from "react";

/** Returns a function that goes back, or opens `fallback` if there is no previous screen. */
export function useSafeBack(fallback: Href = "/(tabs)/dashboard"): () => void {
  const router = useRouter();
  return useCallback(() => {
    if (router.canGoBack?.()) router.back();
    else router.replace(fallback);
  }, [router, fallback]);
}
