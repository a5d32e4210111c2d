import { isAuthenticatedNow } from "@/core/session/auth-store";
import { readProductsAhead } from "@/features/catalog/products/api";
import { readHomeAhead } from "@/features/home/dashboard-api";

const READERS: Record<string, () => void> = { "/dashboard": readHomeAhead, "/manage": readProductsAhead };

/** Asks for what the first screen shows while the app is still getting ready to draw it. */
export function readAhead(path: string | null) {
  if (path && isAuthenticatedNow()) READERS[path]?.();
}
