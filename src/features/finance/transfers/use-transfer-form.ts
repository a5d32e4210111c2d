import { useState } from "react";
import { toIsoDay } from "@/domain/dates/finance-labels";
import { dayBefore, isRealChange } from "../documents/record-form";
import { useMoneyAccounts } from "../treasury/accounts/api";
import { isTillDrawer, resolveTransferShift } from "./till-shift-choice";
import { buildTransferInput } from "./transfer-form";
import { resolveTransferTo, transferAccountOptions } from "./transfer-rules";
import { useDrawerShifts } from "./use-drawer-shifts";

interface TransferValues {
  fromId: string | null;
  chosenToId: string | null;
  amount: number;
  fee: number;
  daysAgo: number;
  note: string;
  /** The chip that the user pressed: a shift's id or `BETWEEN_SHIFTS`. */
  chosenShift: string | null;
}

/** The values of the transfer form and what is derived from them. Calls `onEdit` when the user changes a value. */
export function useTransferForm(openedFromId: string | null, onEdit: () => void) {
  const [values, setValues] = useState<TransferValues>({
    fromId: openedFromId,
    chosenToId: null,
    amount: 0,
    fee: 0,
    daysAgo: 0,
    note: "",
    chosenShift: null,
  });
  const [isFeeOpen, setFeeOpen] = useState(false);
  const accountsQuery = useMoneyAccounts();
  const { accounts } = accountsQuery;
  const options = transferAccountOptions(accounts);
  const from = options.find(({ id }) => id === values.fromId);
  const toId = resolveTransferTo(accounts, from?.id, values.chosenToId);
  const to = options.find(({ id }) => id === toId);

  const day = toIsoDay(dayBefore(new Date(), values.daysAgo));
  const drawers = [from, to].filter(isTillDrawer);
  const shifts = useDrawerShifts(from, to);
  const shiftId =
    drawers.length > 0 ? resolveTransferShift(shifts.known, values.chosenShift, day) : undefined;

  const change = (changes: Partial<TransferValues>) => {
    setValues((current) => ({ ...current, ...changes }));
    if (isRealChange(values, changes)) onEdit();
  };
  const { fee, amount, note, daysAgo } = values;
  return {
    values,
    isDirty:
      amount > 0 ||
      fee > 0 ||
      note.trim() !== "" ||
      daysAgo !== 0 ||
      values.chosenToId !== null ||
      values.fromId !== openedFromId ||
      values.chosenShift !== null,
    change,
    isFeeOpen,
    /** Does not call `onEdit`, because opening the fee field changes no value. */
    openFee: () => setFeeOpen(true),
    closeFee: () => {
      setFeeOpen(false);
      change({ fee: 0 });
    },
    recountDays: (counted: number) => setValues((current) => ({ ...current, daysAgo: counted })),
    from,
    to,
    /** Picking the current destination as the source swaps the two accounts. `pickTo` does the same in reverse. */
    pickFrom: (id: string) => change({ fromId: id, ...(id === toId && { chosenToId: from?.id ?? null }) }),
    pickTo: (id: string) => change({ chosenToId: id, ...(id === from?.id && { fromId: toId }) }),
    swap: () => change({ fromId: toId, chosenToId: from?.id ?? null }),
    accountsQuery,
    hasTooFewAccounts: accountsQuery.isSuccess && options.length < 2,
    day,
    drawerCount: drawers.length,
    shifts,
    shiftId,
    build: () =>
      buildTransferInput({
        fromAccountId: from?.id ?? null,
        toAccountId: toId,
        amount,
        feeAmount: fee,
        daysAgo,
        note,
        drawer: drawers.length > 0,
        shiftId,
      }),
  };
}

export type TransferFormState = ReturnType<typeof useTransferForm>;
