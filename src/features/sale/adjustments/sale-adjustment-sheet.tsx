/*
 * Walks the user through up to three steps for one adjustment row: pick a type, create a type, or
 * enter the amount. The current step and the unsaved row share one state value, so a row exists
 * only in the amount step. Choosing or creating a type builds a new row and moves on to the
 * amount, while an edit request starts there with the existing row. The caller receives the row
 * through `onSubmit` on confirmation, so going back or closing hands nothing over.
 */
import { useState } from "react";
import { AppSheet, SheetBody } from "@/ui/sheet/app-sheet";
import type { SaleAdjustmentRow } from "../sale";
import { newAdjustmentRow } from "./adjustment-rows";
import { AmountStep } from "./amount-step";
import type { SaleAdjustmentType } from "./api";
import { CreateStep } from "./create-step";
import { PickStep } from "./pick-step";

/** What the sheet is opened for. Each opening needs a new `id`, which resets the sheet to its first step. */
export type SaleAdjustmentRequest = { id: string | number } & (
  | { kind: "add" }
  | { kind: "edit"; row: SaleAdjustmentRow }
);

type SaleAdjustmentSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  request: SaleAdjustmentRequest | null | undefined;
  /** The amount that percentages are calculated from. */
  base: number;
  currencyCode: string;
  formatPrice: (amount: number) => string;
  onSubmit: (row: SaleAdjustmentRow, isNew: boolean) => void;
};

type Step = { name: "pick" | "create" } | { name: "amount"; row: SaleAdjustmentRow };

const firstStep = (request: SaleAdjustmentRequest | null | undefined): Step =>
  request?.kind === "edit" ? { name: "amount", row: request.row } : { name: "pick" };

/** The sheet to add an addition or deduction to the sale, or to change the value of an existing one. */
export function SaleAdjustmentSheet({
  isOpen,
  onOpenChange,
  request,
  onSubmit,
  ...money
}: SaleAdjustmentSheetProps) {
  const [requestId, setRequestId] = useState(request?.id);
  const [step, setStep] = useState(() => firstStep(request));
  // Setting state while rendering makes React render again before it shows the children, so the
  // previous request's step does not appear under the new one. Storing the new `id` ends the
  // repetition. A null request keeps the old step but renders no body.
  if (request && request.id !== requestId) {
    setRequestId(request.id);
    setStep(firstStep(request));
  }

  const isNew = request?.kind === "add";
  const close = () => onOpenChange(false);
  const pick = () => setStep({ name: "pick" });
  const choose = (type: SaleAdjustmentType) => setStep({ name: "amount", row: newAdjustmentRow(type) });

  return (
    <AppSheet isOpen={isOpen} onClose={close} title={titleOf(step)} scrolls={false}>
      {request && step.name === "pick" ? (
        <SheetBody>
          <PickStep onChoose={choose} onCreate={() => setStep({ name: "create" })} />
        </SheetBody>
      ) : null}
      {request && step.name === "create" ? <CreateStep onCreated={choose} onBack={pick} /> : null}
      {request && step.name === "amount" ? (
        <AmountStep
          {...money}
          row={step.row}
          isNew={isNew}
          onChangeValue={(value) => setStep({ name: "amount", row: { ...step.row, value } })}
          onConfirm={() => {
            onSubmit(step.row, isNew);
            close();
          }}
          onBack={isNew ? pick : close}
        />
      ) : null}
    </AppSheet>
  );
}

function titleOf(step: Step): string {
  // A row with an empty name falls back to the general word for an amount.
  if (step.name === "amount") return step.row.name || "مبلغ";
  return step.name === "create" ? "نوع جدید اضافه/کسر" : "افزودن اضافه یا کسر";
}
