import { useState } from "react";

/** Something that waits for the user's yes. It stays known while its question fades away. */
export function useHeld<T>() {
  const [held, setHeld] = useState<{ value: T; isAsked: boolean } | null>(null);
  return {
    value: held?.value,
    isAsked: held?.isAsked ?? false,
    hold: (value: T) => setHeld({ value, isAsked: true }),
    release: () => setHeld((last) => last && { ...last, isAsked: false }),
  };
}
