import type { MoneyAccount } from "@/domain/accounting/records";
import { useTillShifts } from "../treasury/record/till-shifts";
import { isTillDrawer } from "./till-shift-choice";

type Side = MoneyAccount | undefined;
const drawerId = (account: Side) => (isTillDrawer(account) ? account?.id : null);

/** The open shifts of the tills whose drawers a transfer touches. */
export function useDrawerShifts(from: Side, to: Side) {
  const sides = [useTillShifts(drawerId(from)), useTillShifts(drawerId(to))];
  const queries = sides.filter((_, index) => drawerId([from, to][index]));
  const lists = queries.flatMap(({ data }) => data ?? []);
  const isKnown = queries.length > 0 && queries.every(({ isSuccess }) => isSuccess);
  const shifts = lists.flatMap((list) => list.shifts);
  return {
    shifts,
    unavailable: lists.flatMap((list) => list.unavailable),
    /** Nothing until every drawer has answered: only then can a shift be settled. */
    known: isKnown ? shifts : null,
    isLoading: queries.some(({ isPending }) => isPending),
    error: queries.find(({ isError }) => isError)?.error ?? null,
    retry: () => {
      for (const query of queries) void query.refetch();
    },
  };
}
