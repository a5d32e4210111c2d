import { useMemo, useState } from "react";
import type { MoneyTextProblem } from "@/domain/text/numeric-input";
import { moneyRefusalMessage, useMoneyDisplay } from "@/money/money-display";

/**
 * For an amount field: `message` says why the typed text is invalid. While `blocked`, the form's number differs from
 * what the user sees, so the form must not be sent.
 */
export function useMoneyRefusal() {
  const { labelOf } = useMoneyDisplay();
  const [problem, onRefuse] = useState<MoneyTextProblem>();
  const [blocked, onInvalidChange] = useState(false);
  const fieldProps = useMemo(() => ({ onRefuse, onInvalidChange }), []);
  const message = problem && moneyRefusalMessage(problem, labelOf(), 0);
  return { message, blocked, fieldProps };
}
