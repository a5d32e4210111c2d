import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { listOrEmpty, record } from "@/core/http/shape";
import { useRecord } from "../../core/reads";
import { treasuryKeys } from "../keys";

/** An open shift that a transfer may be booked to. */
export interface TillShift {
  shiftId: string;
  posId: string;
  posName: string;
  cashierName: string;
  openedAt: string;
  openedDay: string;
}

/** An open shift that a transfer cannot be booked to now, with the reason. */
export interface UnavailableTillShift {
  posId: string;
  posName: string;
  cashierName: string;
  openedAt: string;
  reason: string;
}

export interface TillShiftList {
  /** Whether the account is the cash drawer of a till. */
  drawer: boolean;
  shifts: TillShift[];
  unavailable: UnavailableTillShift[];
}

export async function listTillShifts(accountId: string): Promise<TillShiftList> {
  const result = await api.v0.treasury.transfers["till-shifts"].get({ query: { accountId } });
  const { payload } = readReply(
    result,
    "خطا در دریافت شیفت‌های باز صندوق",
    record<Partial<TillShiftList>>({
      shifts: listOrEmpty(record<TillShift>()),
      unavailable: listOrEmpty(record<UnavailableTillShift>()),
    }),
  );
  return {
    drawer: payload.drawer === true,
    shifts: payload.shifts ?? [],
    unavailable: payload.unavailable ?? [],
  };
}

export const useTillShifts = (accountId: string | null | undefined) =>
  useRecord(accountId, treasuryKeys.tillShifts, listTillShifts, { staleTime: 15_000 });
