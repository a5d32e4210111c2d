import { isAuthenticatedNow } from "@/core/session/auth-store";
import { readHomeAhead } from "@/features/home/dashboard-api";
import { readProductsAhead } from "@/records/products/api";

const READERS: Record<string, () => void> = { "/dashboard": readHomeAhead, "/manage": readProductsAhead };

/** Asks for what the first screen shows while the app is still getting ready to draw it. */
export function readAhead(path: string | null) {
  if (path && isAuthenticatedNow()) READERS[path]?.();
}
