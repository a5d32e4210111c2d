import { useState } from "react";
import type { VoucherDirection } from "@/domain/accounting/document-records";
import { accountsOfTypes, resolveAccountId } from "../documents/account-choice";
import { isRealChange } from "../documents/record-form";
import { useOpenContracts, useParty } from "../party-api";
import { useMoneyAccounts } from "../treasury/accounts/api";
import { useChequeLeaves } from "./use-cheque-leaves";
import { buildVoucherInput } from "./voucher-form";
import { accountTypesForMethod, CHEQUE_HOLDING_TYPES, type VoucherMethod } from "./voucher-options";
import {
  amountOfCheque,
  counterOf,
  emptyVoucher,
  type VoucherParty,
  type VoucherValues,
} from "./voucher-values";

export interface VoucherOpening {
  direction: VoucherDirection;
  method: VoucherMethod;
  partyId: string | null;
}

/**
 * The values of the voucher form and what is derived from them. Calls `onEdit` when the user or form magic changes a
 * value.
 */
export function useVoucherForm(opening: VoucherOpening, onEdit: () => void) {
  const [initial] = useState(() => emptyVoucher(opening.direction, opening.method));
  const [values, setValues] = useState(initial);
  const accountsQuery = useMoneyAccounts();
  const { accounts } = accountsQuery;
  const { direction, method, partyless } = values;
  const partyId = values.partyTouched ? values.party?.id : opening.partyId;
  const partyQuery = useParty(partyId);
  const known = partyOf(partyQuery.data);
  const named = values.partyTouched ? values.party : known;
  const [picked, setPicked] = useState({ party: values.party, at: 0 });
  if (picked.party !== values.party) setPicked({ party: values.party, at: Date.now() });
  // A picked row has a balance, but an installment may have been collected since. So show the balance from `partyQuery`
  // if it was fetched after the party was picked. For a party from form magic, no balance is shown.
  const isNewer = named?.net != null && partyQuery.dataUpdatedAt > picked.at;
  const party = named && isNewer ? { ...named, net: known?.net ?? named.net } : named;
  const contracts = useOpenContracts(direction === "RECEIPT" && !partyless ? partyId : null);
  const isChequePayment = paysByCheque(values);
  const isOwnCheque = isChequePayment && values.chequeMode === "OWN";
  const accountTypes = accountTypesForMethod(method, direction);
  const offered = accountsOfTypes(accounts, accountTypes);
  const accountId = resolveAccountId(offered, values.chosenAccountId, "CASHBOX");
  const cashboxes = accountsOfTypes(accounts, CHEQUE_HOLDING_TYPES);
  const holdingId = resolveAccountId(cashboxes, values.cheque.holdingAccountId);
  const leaves = useChequeLeaves(isOwnCheque ? accountId : null, values.leafChoice);

  const replace = (next: (current: VoucherValues) => VoucherValues) => {
    setValues(next);
    onEdit();
  };
  return {
    values,
    replace,
    change: (changes: Partial<VoucherValues>) => {
      setValues((current) => {
        const next = { ...current, ...changes };
        const cheque = passedChequeOf(current);
        if (!cheque || passedChequeOf(next)) return next;
        // If the cheque's amount stayed without the cheque, it could be recorded as cash. A typed amount stays.
        return { ...next, endorsed: null, amount: next.amount === amountOfCheque(cheque) ? 0 : next.amount };
      });
      if (isRealChange(values, changes)) onEdit();
    },
    recountDays: (daysAgo: number) => setValues((current) => ({ ...current, daysAgo })),
    isDirty: isRealChange(initial, values),
    party,
    isPartyLoading: !values.partyTouched && partyQuery.isLoading,
    isPartyFetching: partyQuery.isFetching,
    contracts,
    isOwnCheque,
    isChequePayment,
    accountsQuery,
    accountTypes,
    account: offered.find(({ id }) => id === accountId),
    cashboxes,
    holding: cashboxes.find(({ id }) => id === holdingId),
    leaves,
    build: () =>
      buildVoucherInput({
        ...values,
        partyId: party?.id ?? null,
        counter: counterOf(values),
        financialAccountId: accountId,
        cheque: { ...values.cheque, holdingAccountId: holdingId },
        paymentCheque: {
          mode: values.chequeMode,
          endorsed: values.endorsed && {
            id: values.endorsed.id,
            amount: amountOfCheque(values.endorsed),
          },
          issued: { ...values.issued, leafId: leaves.leafId },
        },
      }),
    /** Returns a message if the shop's own cheque has no number, and its leaves are loading or failed to load. */
    findObstacle: () => {
      if (!isOwnCheque || !accountId || leaves.state === "ready" || values.issued.number.trim()) return null;
      return leaves.state === "loading"
        ? "دسته‌چک‌های این بانک هنوز خوانده نشده؛ کمی صبر کنید یا شمارهٔ چک را دستی بنویسید."
        : "دسته‌چک‌های این بانک خوانده نشد؛ دوباره تلاش کنید یا شمارهٔ چک را دستی بنویسید.";
    },
  };
}

const paysByCheque = ({ method, direction, partyless }: VoucherValues) =>
  method === "CHEQUE" && direction === "PAYMENT" && !partyless;

/** Returns the received cheque with which the shop pays, or null. */
const passedChequeOf = (values: VoucherValues) =>
  paysByCheque(values) && values.chequeMode === "ENDORSE" ? values.endorsed : null;

function partyOf(detail: ReturnType<typeof useParty>["data"]): VoucherParty | null {
  if (!detail) return null;
  const { id, displayName } = detail.party;
  return { id, displayName, net: detail.balances?.net ?? null };
}

export type VoucherFormState = ReturnType<typeof useVoucherForm>;
