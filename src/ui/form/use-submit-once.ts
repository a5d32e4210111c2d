import { useCallback, useLayoutEffect, useRef, useState } from "react";

/** Returns a `submit` function that does nothing while an earlier call is still running, even within the same frame. */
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
