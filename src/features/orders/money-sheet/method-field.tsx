import { useState } from "react";
import { FieldLabel } from "./fields";
import { depositMoneyMethods, MethodPills, type MoneyMethod } from "./method-pills";
import { NoMethods } from "./no-methods";

/** The choice of a payment method. `id` is 0 until the user has chosen, unless only one method is offered. */
export function useMethodChoice(methods: readonly MoneyMethod[]) {
  const [chosenId, choose] = useState(0);
  const offered = depositMoneyMethods(methods);
  const id = offered.length === 1 ? offered[0].id : chosenId;
  return { offered, id, choose };
}

type MethodFieldProps = {
  label: string;
  choice: ReturnType<typeof useMethodChoice>;
  /** Shown if the shop has no method to offer. */
  noneText: string;
  onChange?: () => void;
};

export function MethodField({ label, choice, noneText, onChange }: MethodFieldProps) {
  return (
    <>
      <FieldLabel>{label}</FieldLabel>
      {choice.offered.length === 0 ? <NoMethods text={noneText} /> : null}
      <MethodPills
        methods={choice.offered}
        selectedId={choice.id}
        onSelect={(id) => {
          choice.choose(id);
          onChange?.();
        }}
      />
    </>
  );
}
