import { useCallback, useMemo, useRef, useState } from "react";

/** Which inputs hold a text that was refused, or is not finished: nothing can be confirmed meanwhile. */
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

  /** One function for each field, so that effects may depend on it. */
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
