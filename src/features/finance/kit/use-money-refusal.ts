import { useMemo, useState } from "react";
import type { MoneyTextProblem } from "@/domain/text/numeric-input";
import { moneyRefusalMessage, useMoneyDisplay } from "@/money/money-display";

/**
 * Why an amount field did not take what was typed. While `blocked`, the number that the form holds is not what
 * the user reads, so the form must not be sent.
 */
export function useMoneyRefusal() {
  const { labelOf } = useMoneyDisplay();
  const [problem, onRefuse] = useState<MoneyTextProblem>();
  const [blocked, onInvalidChange] = useState(false);
  const fieldProps = useMemo(() => ({ onRefuse, onInvalidChange }), []);
  const message = problem && moneyRefusalMessage(problem, labelOf(), 0);
  return { message, blocked, fieldProps };
}
