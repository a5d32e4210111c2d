import { useEffect, useRef, useState } from "react";
import { Keyboard } from "react-native";
import { haptic } from "@/ui/haptic";
import { recordErrorMessage, showRecordError } from "../core/record-outcome";
import type { FinanceRecordResult } from "../core/record-result";
import { useInvalidateFinance } from "../core/use-invalidate-finance";
import { showRecordOutcome } from "../kit/action-outcome";
import type { FormBuildResult, FormErrors } from "./record-form";

type Submission<Input, Field extends string> = {
  /** What is written on the form: a new object after every change. */
  values: unknown;
  build: () => FormBuildResult<Input, Field>;
  record: (input: Input) => Promise<FinanceRecordResult>;
  successTitle: string;
  /** What waits for a manager, where it is not simply the amount. */
  heldText?: string;
  failedText: string;
  /** Closes the form. */
  leave: () => void;
  /** In place of the failure's own words. */
  failureText?: (error: unknown) => string | null;
  /** What stands in the way although every field may be filled. */
  findObstacle?: () => string | null;
};

/** Sends a record form once, and tells under the fields or above them why it could not. */
export function useRecordSubmission<Input, Field extends string>(submission: Submission<Input, Field>) {
  const { values, build, record, successTitle, failedText, leave, failureText, findObstacle } = submission;
  const [showsErrors, setShowsErrors] = useState(false);
  const [remark, setRemark] = useState<{ text: string; about: unknown } | null>(null);
  // Stays after a success, while the screen is on its way out: a second press would record it again.
  const isSent = useRef(false);
  const hasFailed = useRef(false);
  const invalidateFinance = useInvalidateFinance();
  const built = build();
  const errors: FormErrors<Field> = showsErrors && !built.ok ? built.errors : {};

  useEffect(
    () => () => {
      // Only the reply may have been lost: whoever gives up looks for the document in the lists.
      if (hasFailed.current) void invalidateFinance();
    },
    [invalidateFinance],
  );

  const send = async (input: Input) => {
    isSent.current = true;
    setRemark(null);
    try {
      showRecordOutcome(await record(input), successTitle, submission.heldText);
      leave();
    } catch (error) {
      isSent.current = false;
      hasFailed.current = true;
      const message = failureText?.(error) ?? recordErrorMessage(error, failedText);
      setRemark({ text: message, about: values });
      showRecordError(message);
    }
  };

  const submit = () => {
    if (isSent.current) return;
    Keyboard.dismiss();
    const obstacle = findObstacle?.();
    const current = build();
    if (!obstacle && current.ok) {
      void send(current.input);
      return;
    }
    if (obstacle) setRemark({ text: obstacle, about: values });
    else setShowsErrors(true);
    haptic.warning();
  };

  // Whoever has changed something since knows about it.
  return { submit, errors, banner: remark && remark.about === values ? remark.text : null };
}
