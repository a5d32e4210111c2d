import { useState } from "react";
import { freshKey } from "./fresh-key";

/** One key for a request and its retries: what reads the same carries the same key until it has succeeded. */
export function useAttemptKey() {
  const [holder] = useState(() => {
    let held: { fingerprint: string; key: string } | null = null;
    return {
      keyFor(fingerprint: string): string {
        if (held?.fingerprint !== fingerprint) held = { fingerprint, key: freshKey() };
        return held.key;
      },
      /** Told its key, a late success leaves alone what another request has begun to hold meanwhile. */
      done(key = held?.key) {
        if (held?.key === key) held = null;
      },
    };
  });
  return holder;
}
