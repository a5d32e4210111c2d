import { useState } from "react";

/** The key by which the server tells a repeated request from a new one. */
export function createIdempotencyKey(prefix = "m-fin"): string {
  const random = Math.random().toString(36).slice(2, 12).padEnd(10, "0");
  return `${prefix}-${Date.now().toString(36)}-${random}`;
}

export type AttemptKey = {
  keyFor: (input: unknown) => string;
  reset: () => void;
};

/**
 * One key for a form's submission and its retries. Changed input gets a new key; with `byEdit` the key stays
 * until `reset`, and the form itself says when the user has changed something.
 */
export function useAttemptKey({ byEdit = false }: { byEdit?: boolean } = {}): AttemptKey {
  const [attempt] = useState(() => {
    let held: { fingerprint: string; key: string } | null = null;
    return {
      keyFor(input: unknown) {
        const fingerprint = byEdit ? "" : (JSON.stringify(input) ?? "");
        if (held?.fingerprint !== fingerprint) held = { fingerprint, key: createIdempotencyKey() };
        return held.key;
      },
      reset() {
        held = null;
      },
    };
  });
  return attempt;
}
