import { useEffect, useRef, useState } from "react";
import { Keyboard } from "react-native";
import { haptic } from "@/ui/haptic";
import { recordErrorMessage, showRecordError } from "../core/record-outcome";
import type { FinanceRecordResult } from "../core/record-result";
import { useInvalidateFinance } from "../core/use-invalidate-finance";
import { showRecordOutcome } from "../kit/action-outcome";
import type { FormBuildResult, FormErrors } from "./record-form";

type Submission<Input, Field extends string> = {
  /** The form's current values. Must be a new object after every change, because that hides the banner. */
  values: unknown;
  build: () => FormBuildResult<Input, Field>;
  record: (input: Input) => Promise<FinanceRecordResult>;
  successTitle: string;
  /** Shown if a manager has to approve the document first. The default mentions only the amount, not received goods. */
  pendingApprovalText?: string;
  failedText: string;
  /** Closes the form. */
  leave: () => void;
  /** Returns the text to show instead of the error's own message, or null to show that message. */
  failureText?: (error: unknown) => string | null;
  /** Returns why the form cannot be sent yet, even if all fields are valid, or null if nothing prevents it. */
  findObstacle?: () => string | null;
};

/**
 * Returns `submit`, which sends a record form and ignores further taps unless sending fails; `errors`, the messages
 * below the form's fields; and `banner`, the message above them.
 */
export function useRecordSubmission<Input, Field extends string>(submission: Submission<Input, Field>) {
  const { values, build, record, successTitle, failedText, leave, failureText, findObstacle } = submission;
  const [showsErrors, setShowsErrors] = useState(false);
  const [remark, setRemark] = useState<{ text: string; about: unknown } | null>(null);
  // Stays true after a success. Otherwise, a second tap while the screen closes would record the document again.
  const isSent = useRef(false);
  const hasFailed = useRef(false);
  const invalidateFinance = useInvalidateFinance();
  const built = build();
  const errors: FormErrors<Field> = showsErrors && !built.ok ? built.errors : {};

  useEffect(
    () => () => {
      // Perhaps only the response was lost, so refetch the lists, where the user will look for the document.
      if (hasFailed.current) void invalidateFinance();
    },
    [invalidateFinance],
  );

  const send = async (input: Input) => {
    isSent.current = true;
    setRemark(null);
    try {
      showRecordOutcome(await record(input), successTitle, submission.pendingApprovalText);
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

  // The banner disappears when the user edits the form, because its message may no longer apply.
  return { submit, errors, banner: remark && remark.about === values ? remark.text : null };
}
