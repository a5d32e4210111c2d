import { replaceEqualDeep } from "@tanstack/react-query";
import { useMemo, useState } from "react";

/**
 * What a text holds. A text that is being written is read anew with each piece; whatever in it is as before stays the
 * same object, and so is not drawn again.
 */
export function useParsed<T>(parse: (text: string) => T, text: string): T {
  const [before] = useState<{ parsed?: T }>({});
  return useMemo(() => {
    before.parsed = replaceEqualDeep(before.parsed, parse(text));
    return before.parsed;
  }, [before, parse, text]);
}
