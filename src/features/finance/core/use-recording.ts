import { useMutation } from "@tanstack/react-query";
import { useState } from "react";
import { AttemptKey } from "@/core/attempt-key";
import type { FinanceRecordResult } from "./record-result";
import { useInvalidateFinance } from "./use-invalidate-finance";

type Options<Input> = {
  /** What makes another document of it; by default any change of the input. */
  keyOf?: (input: Input) => unknown;
  onRecorded?: (input: Input) => void;
  onError?: () => void;
};

/** The same document after a failure goes out under the same key, so that a lost reply does not record it twice. */
export function useRecording<Input, Document>(
  record: (input: Input, idempotencyKey: string) => Promise<FinanceRecordResult<Document>>,
  { keyOf = (input) => input, onRecorded, onError }: Options<Input> = {},
) {
  const [attempt] = useState(() => new AttemptKey());
  const invalidateFinance = useInvalidateFinance();
  const mutation = useMutation({
    mutationFn: (input: Input) => record(input, attempt.of(keyOf(input))),
    onSuccess: (_result, input) => {
      attempt.done();
      void invalidateFinance();
      onRecorded?.(input);
    },
    onError,
  });
  return { ...mutation, renewAttempt: () => attempt.done() };
}
