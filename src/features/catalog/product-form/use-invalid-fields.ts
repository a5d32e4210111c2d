import { useCallback, useMemo, useRef, useState } from "react";

/** Tracks which fields contain invalid or unfinished text. Submitting must be disabled while `blocked` is true. */
export function useInvalidFields() {
  const [invalid, setInvalid] = useState<ReadonlySet<string>>(new Set());
  const reporters = useRef(new Map<string, (isInvalid: boolean) => void>());

  const report = useCallback((key: string, isInvalid: boolean) => {
    setInvalid((held) => {
      if (held.has(key) === isInvalid) return held;
      const next = new Set(held);
      if (isInvalid) next.add(key);
      else next.delete(key);
      return next;
    });
  }, []);

  /** Always returns the same function for a field, so that effects can depend on it. */
  const reporter = useCallback(
    (key: string) => {
      const known = reporters.current.get(key);
      if (known) return known;
      const made = (isInvalid: boolean) => report(key, isInvalid);
      reporters.current.set(key, made);
      return made;
    },
    [report],
  );

  const blocked = invalid.size > 0;
  return useMemo(() => ({ blocked, report, reporter }), [blocked, report, reporter]);
}
