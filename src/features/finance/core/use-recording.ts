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
  /** Identifies the document. Null if two different documents were sent with this key and neither got a response. */
  written: string | null;
  key: string;
  /** Identifies the form that sent the request, since each form has its own `AttemptKey`. */
  form: AttemptKey;
};
type Unanswered<Input> = { current: Sent<Input> | null };

/**
 * Returns an object that remembers a request without a response, even after the form was closed. The document may have
 * been recorded, and a user who fills in the form again would record it twice.
 */
export function keepUnanswered<Input>(): Unanswered<Input> {
  const kept: Unanswered<Input> = { current: null };
  clearOnSwitch("business", () => {
    kept.current = null;
  });
  return kept;
}

type Options<Input> = {
  /** The result of `keepUnanswered`. Without it, a request without a response is forgotten when its form closes. */
  kept?: Unanswered<Input>;
  /**
   * Returns a value that identifies the document, by default the whole input. If the value has changed, or after
   * `renewAttempt`, the next request is for another document, not a retry. Exception: it is still a retry if its input
   * equals that of an earlier request of this form that got no response.
   */
  keyOf?: (input: Input) => unknown;
  /**
   * For endpoints whose response may not say that a request was a repeat. Called before the next document is sent if
   * the request for the earlier one got no response. Returns whether the earlier document was recorded and, if so,
   * whether the user has seen that.
   */
  findEarlier?: (earlier: Input, next: Input) => Promise<"missing" | "new to the user" | "known to the user">;
  onRecorded?: (input: Input) => void;
  onError?: () => void;
};

/**
 * Returns a mutation that records a document. A retry has the same idempotency key, so that the document is not
 * recorded twice if only the response was lost. After a lost response, even a changed document is sent with that key,
 * because the service then says whether it has recorded the earlier document.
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
        // The same input in another form may be meant as another document.
        other.form === attempt &&
        (other.written === written ||
          // The user changed something, and then changed it back.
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
        // If the service rejects a known key because the contents differ, it has recorded the earlier document.
        if (codeOf(error)?.includes("IDEMPOTENCY")) return null;
        if (!isRefused(error) && business.isSame()) {
          // If this document differs from the earlier one with the same key, either may have been recorded.
          unanswered.current = isSame ? sent : { ...sent, written: null, form: attempt };
          if (!isSame) sent.form.done(sent.key);
        }
        throw error;
      });
      attempt.done();
      unanswered.current = null;
      void invalidateFinance();
      const isRepeated = !result || isRepeat(result);
      // The key now belongs to this document. The form that first used the key needs a new one.
      if (!isRepeated) sent.form.done(sent.key);
      onRecorded?.(isRepeated ? sent.input : input);
      if (!result || (isRepeated && !isSame)) throw new Error(RECORDED_BEFORE);
      return result;
    },
    onError,
  });
  return {
    ...mutation,
    /** Whether a request of this form got no response, which means that its document may have been recorded. */
    isInDoubt: unanswered.current?.form === attempt,
    renewAttempt: () => {
      edits.current += 1;
    },
  };
}

const RECORDED_BEFORE =
  "سند قبلی ثبت شده است. آن را ببینید و فقط اگر این یکی سند دیگری است، دوباره ثبت کنید.";
