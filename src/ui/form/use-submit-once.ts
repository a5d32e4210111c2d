import { useCallback, useLayoutEffect, useRef, useState } from "react";

/** Lets one submission run at a time: a second press, even in the same frame, starts nothing. */
export function useSubmitOnce<Args extends unknown[], Result>(
  submit: (...args: Args) => Promise<Result>,
  options?: { onError?: (error: unknown) => void },
) {
  const [isSubmitting, setIsSubmitting] = useState(false);
  const isRunning = useRef(false);
  const latest = useRef({ submit, onError: options?.onError });
  useLayoutEffect(() => {
    latest.current = { submit, onError: options?.onError };
  });

  const submitOnce = useCallback(async (...args: Args): Promise<Result | undefined> => {
    if (isRunning.current) return undefined;
    isRunning.current = true;
    setIsSubmitting(true);
    try {
      return await latest.current.submit(...args);
    } catch (error) {
      latest.current.onError?.(error);
      throw error;
    } finally {
      isRunning.current = false;
      setIsSubmitting(false);
    }
  }, []);

  return { submit: submitOnce, isSubmitting };
}
