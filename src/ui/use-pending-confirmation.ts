import { useState } from "react";

/** Holds a value while a dialog asks the user to confirm, and keeps it after `release` while the dialog fades out. */
export function usePendingConfirmation<T>() {
  const [held, setHeld] = useState<{ value: T; isAsked: boolean } | null>(null);
  return {
    value: held?.value,
    isAsked: held?.isAsked ?? false,
    hold: (value: T) => setHeld({ value, isAsked: true }),
    release: () => setHeld((last) => last && { ...last, isAsked: false }),
  };
}
