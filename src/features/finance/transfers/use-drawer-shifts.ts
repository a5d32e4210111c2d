import type { MoneyAccount } from "@/domain/accounting/records";
import { useTillShifts } from "../treasury/record/till-shifts";
import { isTillDrawer } from "./till-shift-choice";

type Side = MoneyAccount | undefined;
const drawerId = (account: Side) => (isTillDrawer(account) ? account?.id : null);

/** Loads the open shifts of the tills whose cash drawers are the source or the destination of a transfer. */
export function useDrawerShifts(from: Side, to: Side) {
  const sides = [useTillShifts(drawerId(from)), useTillShifts(drawerId(to))];
  const queries = sides.filter((_, index) => drawerId([from, to][index]));
  const lists = queries.flatMap(({ data }) => data ?? []);
  const isKnown = queries.length > 0 && queries.every(({ isSuccess }) => isSuccess);
  const shifts = lists.flatMap((list) => list.shifts);
  return {
    shifts,
    unavailable: lists.flatMap((list) => list.unavailable),
    /**
     * `shifts`, or null if neither account is a till's drawer, or if a drawer's shifts are loading or failed to load.
     * While null, no chosen shift is valid.
     */
    known: isKnown ? shifts : null,
    isLoading: queries.some(({ isPending }) => isPending),
    error: queries.find(({ isError }) => isError)?.error ?? null,
    retry: () => {
      for (const query of queries) void query.refetch();
    },
  };
}
