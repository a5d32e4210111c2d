/*
 * Keeps the expense entries in one state object and derives the paying account, the unsaved flag
 * and the input for recording from it on each render. Typing merges partial changes into that
 * object, while a magic fill replaces it with the planned one and hands back an undo.
 */
import { useState } from "react";
import { todayIso } from "@/domain/dates/jalali";
import { usePriceFormatter } from "@/money/price-formatter";
import { accountsOfTypes, EXPENSE_PAID_FROM_TYPES, resolveAccountId } from "../documents/account-choice";
import type { FormMagicHost } from "../form-magic/magic-flow";
import { applyExpensePick, type ExpenseMagicState, planExpenseMagic } from "../form-magic/plan-expense";
import { useMoneyAccounts } from "../treasury/accounts/api";
import { buildExpenseInput } from "./expense-form";

/**
 * Also the baseline for isDirty, so a changed default here changes what counts as unsaved.
 */
const EMPTY: ExpenseMagicState = {
  amount: 0,
  description: "",
  expenseAccount: null,
  mode: "paid",
  chosenPaidFromId: null,
  party: null,
  daysAgo: 0,
};

/** The state of the expense form: what the user has entered, and what is derived from it. */
export function useExpenseForm() {
  const [values, setValues] = useState(EMPTY);
  const accountsQuery = useMoneyAccounts();
  const { businessCurrencyCode: currencyCode } = usePriceFormatter();
  const paidFromAccounts = accountsOfTypes(accountsQuery.accounts, EXPENSE_PAID_FROM_TYPES);
  // Derived instead of stored, so an account resolved without a choice by the user does not make
  // the form dirty.
  const paidFromId = resolveAccountId(paidFromAccounts, values.chosenPaidFromId, "CASHBOX");

  // The updater form lets several changes made before a render add up instead of overwriting one
  // another.
  const change = (changes: Partial<ExpenseMagicState>) =>
    setValues((current) => ({ ...current, ...changes }));

  const magic: Pick<FormMagicHost<"expense">, "apply" | "pick" | "getContext"> = {
    getContext: () => ({ expenseKind: "EXPENSE", today: todayIso() }),
    apply: (result) => {
      const paidFromIds = new Set(paidFromAccounts.map(({ id }) => id));
      const plan = planExpenseMagic(values, result, { currencyCode, paidFromIds, today: todayIso() });
      setValues(plan.next);
      // Restores the whole snapshot from before the fill, not just the filled fields.
      return { plan, undo: () => setValues({ ...values }) };
    },
    pick: (pick) => setValues(applyExpensePick(values, pick)),
  };

  return {
    values,
    isDirty:
      values.description.trim() !== "" ||
      Object.entries(values).some(
        ([name, value]) => name !== "description" && value !== EMPTY[name as keyof ExpenseMagicState],
      ),
    change,
    accountsQuery,
    paidFromAccount: paidFromAccounts.find(({ id }) => id === paidFromId),
    hasNoPaidFrom: accountsQuery.isSuccess && paidFromAccounts.length === 0,
    // Uses the resolved account, the same one as paidFromAccount. Switching the mode clears
    // neither party nor account; onCredit carries the choice.
    build: () =>
      buildExpenseInput({
        amount: values.amount,
        accountId: values.expenseAccount?.id ?? null,
        onCredit: values.mode === "credit",
        paidFromAccountId: paidFromId,
        partyId: values.party?.id ?? null,
        description: values.description,
        daysAgo: values.daysAgo,
      }),
    magic,
  };
}

export type ExpenseFormState = ReturnType<typeof useExpenseForm>;
