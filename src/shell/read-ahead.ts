import { isAuthenticatedNow } from "@/core/session/auth-store";
import { readHomeAhead } from "@/features/home/dashboard-api";
import { prefetchProducts } from "@/records/products/api";

const READERS: Record<string, () => void> = { "/dashboard": readHomeAhead, "/manage": prefetchProducts };

/** Prefetches the data of the first screen, if that is in `READERS`, while the app is still starting. */
export function readAhead(path: string | null) {
  if (path && isAuthenticatedNow()) READERS[path]?.();
}
