import { type Href, useRouter } from "expo-router";
import { useCallback } from "react";

/** The way back from a screen that a notification or a link may have opened with nothing below it. */
export function useSafeBack(fallback: Href = "/(tabs)/dashboard"): () => void {
  const router = useRouter();
  return useCallback(() => {
    if (router.canGoBack?.()) router.back();
    else router.replace(fallback);
  }, [router, fallback]);
}
