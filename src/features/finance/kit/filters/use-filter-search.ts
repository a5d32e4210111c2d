import { useEffect, useEffectEvent, useState } from "react";
import { Keyboard } from "react-native";

/** How long the typing pauses before the screen hears of it. */
export const FILTER_SEARCH_DEBOUNCE_MS = 300;

export type FilterSearch = {
  /** The search as the route holds it. */
  value: string;
  onChange: (text: string) => void;
  placeholder?: string;
};

/** What is being typed, between the keyboard and the route. */
export function useFilterSearch({ value, onChange }: Pick<FilterSearch, "value" | "onChange">) {
  const [input, setInput] = useState(value);
  const [isOpen, setIsOpen] = useState(value !== "");
  const [committed, setCommitted] = useState(value);
  const [seen, setSeen] = useState(value);
  // The screen changed its search by itself, by a link or by clearing all filters; an echo of ours is no change.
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
