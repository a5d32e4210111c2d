import { useMutation } from "@tanstack/react-query";
import { useRef, useState } from "react";
import { AttemptKey } from "@/core/attempt-key";
import { codeOf, isRefused } from "@/core/http/reply";
import { clearOnSwitch } from "@/core/session/belongings";
import { holdBusiness } from "@/core/session/hold-business";
import { type FinanceRecordResult, isRepeat } from "./record-result";
import { useInvalidateFinance } from "./use-invalidate-finance";

type Sent<Input> = {
  input: Input;
  /** Nothing, once two different ones went out under the key. */
  written: string | null;
  key: string;
  /** The form that sent it, by its keys. */
  form: AttemptKey;
};
type Unanswered<Input> = { current: Sent<Input> | null };

/**
 * What went out without an answer outlives its form: whoever gives that up may fill the same in anew, although it was
 * recorded.
 */
export function keepUnanswered<Input>(): Unanswered<Input> {
  const kept: Unanswered<Input> = { current: null };
  clearOnSwitch("business", () => {
    kept.current = null;
  });
  return kept;
}

type Options<Input> = {
  /** Without it only the form itself knows what it has sent. */
  kept?: Unanswered<Input>;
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
  { kept, keyOf = (input) => input, findEarlier, onRecorded, onError }: Options<Input> = {},
) {
  const [attempt] = useState(() => new AttemptKey());
  const edits = useRef(0);
  const own = useRef<Sent<Input> | null>(null);
  const unanswered = kept ?? own;
  const invalidateFinance = useInvalidateFinance();
  const mutation = useMutation({
    mutationFn: async (input: Input) => {
      const business = holdBusiness();
      const written = JSON.stringify([keyOf(input), edits.current]);
      const isSameAs = (other: Sent<Input>) =>
        // In another form the same words may stand for another document.
        other.form === attempt &&
        (other.written === written ||
          // Something was touched and put back.
          (other.written !== null && JSON.stringify(other.input) === JSON.stringify(input)));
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
      const sent = unanswered.current ?? { input, written, key: attempt.of(written), form: attempt };
      const isSame = isSameAs(sent);
      const result = await record(input, sent.key).catch((error) => {
        // The service may refuse a key that it knows with other contents.
        if (codeOf(error)?.includes("IDEMPOTENCY")) return null;
        if (!isRefused(error) && business.isSame()) {
          // Of two different ones nobody knows which has arrived.
          unanswered.current = isSame ? sent : { ...sent, written: null, form: attempt };
          if (!isSame) sent.form.done(sent.key);
        }
        throw error;
      });
      attempt.done();
      unanswered.current = null;
      void invalidateFinance();
      const isRepeated = !result || isRepeat(result);
      // The key stands for this document now, not for the one in the form that had it first.
      if (!isRepeated) sent.form.done(sent.key);
      onRecorded?.(isRepeated ? sent.input : input);
      if (!result || (isRepeated && !isSame)) throw new Error(RECORDED_BEFORE);
      return result;
    },
    onError,
  });
  return {
    ...mutation,
    /** What this form has sent may have been recorded. */
    isInDoubt: unanswered.current?.form === attempt,
    renewAttempt: () => {
      edits.current += 1;
    },
  };
}

const RECORDED_BEFORE =
  "سند قبلی ثبت شده است. آن را ببینید و فقط اگر این یکی سند دیگری است، دوباره ثبت کنید.";
