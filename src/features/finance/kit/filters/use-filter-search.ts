import { useEffect, useEffectEvent, useState } from "react";
import { Keyboard } from "react-native";

/** How long the user must pause typing before `onChange` is called. */
export const FILTER_SEARCH_DEBOUNCE_MS = 300;

export type FilterSearch = {
  /** The search text in the route's parameter. */
  value: string;
  onChange: (text: string) => void;
  placeholder?: string;
};

/** Holds the search text while the user types, and passes it to the screen after a pause. */
export function useFilterSearch({ value, onChange }: Pick<FilterSearch, "value" | "onChange">) {
  const [input, setInput] = useState(value);
  const [isOpen, setIsOpen] = useState(value !== "");
  const [committed, setCommitted] = useState(value);
  const [seen, setSeen] = useState(value);
  // Take over a `value` that changed elsewhere, by a link or by clearing all filters. Ignore a `value` that only
  // results from our own `onChange`, because the user may have typed more since.
  if (value !== seen) {
    setSeen(value);
    if (value !== committed) {
      setCommitted(value);
      setInput(value);
      if (value) setIsOpen(true);
    }
  }

  const commit = (text: string) => {
    setCommitted(text);
    onChange(text);
  };
  const commitTyped = useEffectEvent(() => commit(input));
  useEffect(() => {
    if (input === committed) return;
    const timer = setTimeout(commitTyped, FILTER_SEARCH_DEBOUNCE_MS);
    return () => clearTimeout(timer);
  }, [input, committed]);

  const clear = () => {
    setInput("");
    if (committed !== "") commit("");
  };
  return {
    input,
    setInput,
    isOpen,
    clear,
    open: () => setIsOpen(true),
    close: () => {
      Keyboard.dismiss();
      clear();
      setIsOpen(false);
    },
  };
}
