/*
 * Connects the voucher form to the fields for its three kinds of cheque: received, written by the
 * shop, and passed on. The values live in the form, and each section turns an edit into a call of
 * `form.change`; only the question of which sheet is open is kept here. A field asks for its
 * sheet, the sheet returns a choice, and the choice goes into the form, from which the field then
 * gets its new text.
 */
import Receipt from "lucide-react-native/icons/receipt";
import { useState } from "react";
import { parseMoney } from "@/domain/accounting/money-values";
import type { IsoDay } from "@/domain/dates/jalali";
import { usePriceFormatter } from "@/money/price-formatter";
import { JalaliCalendarSheet } from "@/ui/calendar/jalali-calendar-sheet";
import { RecordFieldGroup } from "../kit/record-field-group";
import { RecordPickerField } from "../kit/record-picker-field";
import { AccountPickerSheet } from "../treasury/accounts/account-picker-sheet";
import { chequeIdentityLine } from "../treasury/cheques/cheque-identity";
import { MANUAL_NUMBER } from "./cheque-entry";
import { ChequeFields } from "./cheque-fields";
import { InHandChequePickerSheet } from "./in-hand-cheque-picker-sheet";
import { IssuedChequeFields } from "./issued-cheque-fields";
import type { VoucherFormState } from "./use-voucher-form";
import type { VoucherErrors } from "./voucher-form";
import { CHEQUE_HOLDING_TYPES } from "./voucher-options";
import { amountOfCheque } from "./voucher-values";

/**
 * The three sections take the same props, though each one reads only its own part of the form's
 * values.
 */
type ChequeSectionProps = { form: VoucherFormState; errors: VoucherErrors; disabled: boolean };

/** The fields for a cheque that the shop receives. */
export function ReceivedChequeSection({ form, errors, disabled }: ChequeSectionProps) {
  // One state for both sheets, so that at most one is open. Each `onClose` resets it only if its
  // own sheet is still the open one; a late close of the calendar therefore cannot close the
  // account picker.
  const [open, setOpen] = useState<"dueDate" | "holding" | null>(null);
  const { cheque } = form.values;
  // The form holds the cheque as one object, so the unchanged fields are copied; passing `changes`
  // alone would drop them.
  const change = (changes: Partial<typeof cheque>) => form.change({ cheque: { ...cheque, ...changes } });
  return (
    <>
      <ChequeFields
        cheque={cheque}
        errors={errors}
        holding={form.holding}
        holdingCount={form.cashboxes.length}
        onChange={change}
        onOpenDueDate={() => setOpen("dueDate")}
        onOpenHolding={() => setOpen("holding")}
        disabled={disabled}
      />
      <DueDateSheet
        isOpen={open === "dueDate"}
        onClose={() => setOpen((now) => (now === "dueDate" ? null : now))}
        dueDate={cheque.dueDate}
        onChange={(dueDate) => change({ dueDate })}
      />
      <AccountPickerSheet
        isOpen={open === "holding"}
        onClose={() => setOpen((now) => (now === "holding" ? null : now))}
        title="نگهداری در"
        types={CHEQUE_HOLDING_TYPES}
        selectedId={form.holding?.id}
        onSelect={({ id }) => change({ holdingAccountId: id })}
      />
    </>
  );
}

/** The fields for a cheque that the shop writes. */
export function OwnChequeSection({ form, errors, disabled }: ChequeSectionProps) {
  const [isDating, setIsDating] = useState(false);
  // Holds the unused leaves with their loading state. Unless the number is typed by hand, the
  // selected leaf is taken from `leaves.leafId` and not from the raw `leafChoice`.
  const { leaves } = form;
  const { issued, leafChoice } = form.values;
  // Merges into `issued`, whereas the choice of a leaf is a separate value of the form and is
  // changed directly.
  const change = (changes: Partial<typeof issued>) => form.change({ issued: { ...issued, ...changes } });
  return (
    <>
      <IssuedChequeFields
        issued={issued}
        errors={errors}
        leafOptions={leaves.options}
        leafValue={leafChoice === MANUAL_NUMBER ? MANUAL_NUMBER : leaves.leafId}
        leavesState={leaves.state}
        leavesError={leaves.error}
        onRetryLeaves={leaves.retry}
        onLeaf={(choice) => form.change({ leafChoice: choice })}
        onChange={change}
        onOpenDueDate={() => setIsDating(true)}
        disabled={disabled}
      />
      <DueDateSheet
        isOpen={isDating}
        onClose={() => setIsDating(false)}
        dueDate={issued.dueDate}
        onChange={(dueDate) => change({ dueDate })}
      />
    </>
  );
}

/** The field for a received cheque that the shop passes on as a payment. */
export function EndorsedChequeField({ form, errors, disabled }: ChequeSectionProps) {
  const [isPicking, setIsPicking] = useState(false);
  const { formatPrice } = usePriceFormatter();
  // Empty until a cheque is picked; the field then shows its placeholder and no detail line.
  const { endorsed } = form.values;
  return (
    <>
      <RecordFieldGroup label="چک دریافتی" error={errors.endorsedCheque}>
        <RecordPickerField
          icon={Receipt}
          value={endorsed && chequeIdentityLine(endorsed)}
          detail={
            endorsed
              ? `${endorsed.party.displayName} · ${formatPrice(parseMoney(endorsed.amount))}`
              : undefined
          }
          placeholder="انتخاب چک نزد صندوق"
          accessibilityLabel="چک دریافتی"
          invalid={Boolean(errors.endorsedCheque)}
          disabled={disabled}
          onPress={() => setIsPicking(true)}
        />
      </RecordFieldGroup>
      <InHandChequePickerSheet
        isOpen={isPicking}
        onClose={() => setIsPicking(false)}
        // A cheque can only be passed on as a whole, so the payment gets the cheque's amount.
        onSelect={(cheque) => form.change({ endorsed: cheque, amount: amountOfCheque(cheque) })}
      />
    </>
  );
}

/**
 * `dueDate` is null until a day has been chosen.
 */
type DueDateSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  dueDate: IsoDay | null;
  onChange: (day: IsoDay) => void;
};

/**
 * The day reaches the form through `onConfirm`, so closing the sheet by `onClose` leaves the
 * earlier due date as it was.
 */
const DueDateSheet = ({ isOpen, onClose, dueDate, onChange }: DueDateSheetProps) => (
  <JalaliCalendarSheet
    mode="single"
    isOpen={isOpen}
    onClose={onClose}
    title="سررسید چک"
    value={dueDate}
    onConfirm={onChange}
  />
);
