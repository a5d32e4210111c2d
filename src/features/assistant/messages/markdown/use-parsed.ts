import { replaceEqualDeep } from "@tanstack/react-query";
import { useMemo, useState } from "react";

/**
 * Parses a text. A text that is still being written is parsed again with each addition, but its unchanged parts stay
 * the same objects, so that memoized components do not rerender.
 */
export function useParsed<T>(parse: (text: string) => T, text: string): T {
  const [before] = useState<{ parsed?: T }>({});
  return useMemo(() => {
    before.parsed = replaceEqualDeep(before.parsed, parse(text));
    return before.parsed;
  }, [before, parse, text]);
}
