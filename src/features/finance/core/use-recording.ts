import { useMutation } from "@tanstack/react-query";
import { useRef, useState } from "react";
import { AttemptKey } from "@/core/attempt-key";
import { codeOf, isRefused } from "@/core/http/reply";
import { type FinanceRecordResult, isRepeat } from "./record-result";
import { useInvalidateFinance } from "./use-invalidate-finance";

type Options<Input> = {
  /** What makes another document of it, besides `renewAttempt`; by default any change of the input. */
  keyOf?: (input: Input) => unknown;
  /**
   * Where the reply to a repetition need not say that it is one: what has become of a request without an answer, asked
   * before another input goes out.
   */
  findEarlier?: (earlier: Input, next: Input) => Promise<"missing" | "new to the user" | "known to the user">;
  onRecorded?: (input: Input) => void;
  onError?: () => void;
};

/**
 * The same document after a failure goes out under the same key, so that a lost reply does not record it twice. So does
 * a changed one after a lost reply: only the key tells whether the earlier one was recorded.
 */
export function useRecording<Input, Document>(
  record: (input: Input, idempotencyKey: string) => Promise<FinanceRecordResult<Document>>,
  { keyOf = (input) => input, findEarlier, onRecorded, onError }: Options<Input> = {},
) {
  const [attempt] = useState(() => new AttemptKey());
  const edits = useRef(0);
  const unanswered = useRef<{ input: Input; written: string | null; key: string } | null>(null);
  const invalidateFinance = useInvalidateFinance();
  const mutation = useMutation({
    mutationFn: async (input: Input) => {
      const written = JSON.stringify([keyOf(input), edits.current]);
      const isSameAs = (earlier: { input: Input; written: string | null }) =>
        earlier.written === written ||
        // Something was touched and put back.
        (earlier.written !== null && JSON.stringify(earlier.input) === JSON.stringify(input));
      if (findEarlier && unanswered.current && !isSameAs(unanswered.current)) {
        const found = await findEarlier(unanswered.current.input, input);
        if (found !== "missing") {
          attempt.done();
          unanswered.current = null;
        }
        if (found === "new to the user") {
          void invalidateFinance();
          throw new Error(RECORDED_BEFORE);
        }
      }
      const sent = unanswered.current ?? { input, written, key: attempt.of(written) };
      const isSame = isSameAs(sent);
      const result = await record(input, sent.key).catch((error) => {
        // The service may refuse a key that it knows with other contents.
        if (codeOf(error)?.includes("IDEMPOTENCY")) return null;
        // Of two different ones nobody knows which has arrived.
        if (!isRefused(error)) unanswered.current = isSame ? sent : { ...sent, written: null };
        throw error;
      });
      attempt.done();
      unanswered.current = null;
      void invalidateFinance();
      const isRepeated = !result || isRepeat(result);
      onRecorded?.(isRepeated ? sent.input : input);
      if (!result || (isRepeated && !isSame)) throw new Error(RECORDED_BEFORE);
      return result;
    },
    onError,
  });
  return {
    ...mutation,
    renewAttempt: () => {
      edits.current += 1;
    },
  };
}

const RECORDED_BEFORE = "سند قبلی ثبت شده است. آن را ببینید و فقط اگر این سند دیگری است دوباره ثبت کنید.";
