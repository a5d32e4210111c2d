/*
 * Reads the parties, their balances, contracts and statements, and triggers the text message about
 * a balance. The two list functions share one endpoint and the reader `readParty`; the others
 * address a single party by id. Where the server's message matters to the caller, it is returned
 * next to the payload instead of being dropped.
 */
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { id, label, list, listOrEmpty, record, text } from "@/core/http/shape";
import type { MoneyValue } from "@/domain/accounting/records";
import type { DayBounds } from "@/domain/dates/ranges";
import { readPage } from "../paging";
import { financeQuery } from "../query";
import { money, readStatement } from "../readers";
import type { PageWindow } from "./money-accounts";

/** Anyone who has an account with the shop: a customer, supplier or employee, for example. */
export type Party = {
  id: string;
  displayName: string;
  mobile: string | null;
  roles?: string[];
  /**
   * May be absent as well as null, so check for both before reading `net`.
   */
  balances?: {
    /** Positive if the party owes the shop. */
    net: MoneyValue;
    receivable?: MoneyValue;
    payable?: MoneyValue;
  } | null;
};

export type PartyDetail = {
  party: Pick<Party, "id" | "displayName" | "mobile" | "roles">;
  /**
   * Unlike in `Party`, this field is always declared, but null still has to be handled.
   */
  balances: { net: MoneyValue; overdueAmount?: MoneyValue | null; overdueCount?: number | null } | null;
};

const readParty = record<Party>({ displayName: label, roles: listOrEmpty(text) });

export type PartyView = "debtors" | "creditors";

/**
 * Differs from `searchParties` only in sending `view`, which limits the list to debtors or
 * creditors.
 */
export async function listPartyBalances({
  view,
  q,
  limit,
  offset,
}: PageWindow & { view: PartyView; q?: string }) {
  const result = await api.v0.parties.get({ query: financeQuery({ view, q, limit, offset }) });
  return readReply(result, "خطا در دریافت فهرست اشخاص", readPage(readParty)).payload;
}

/**
 * Sends no `view`, so the request does not restrict the result to either side of the balance.
 */
export async function searchParties({ q, limit, offset }: PageWindow & { q?: string }) {
  const result = await api.v0.parties.get({ query: financeQuery({ q, limit, offset }) });
  return readReply(result, "خطا در جستجوی اشخاص", readPage(readParty)).payload;
}

export async function getParty(id: string) {
  const result = await api.v0.parties({ id }).get();
  return readReply(
    result,
    "خطا در دریافت اطلاعات شخص",
    record<PartyDetail>({
      party: record<PartyDetail["party"]>({ displayName: label, roles: listOrEmpty(text) }),
    }),
  ).payload;
}

/**
 * Only `net` has a reader of its own here. The payload is returned as `balance`, so the amount is
 * at `balance.net`.
 */
export async function getPartyBalance(id: string) {
  const result = await api.v0.parties({ id }).balance.get();
  const { payload, message } = readReply(
    result,
    "خطا در دریافت ماندهٔ شخص",
    record<{ net: MoneyValue }>({ net: money }),
  );
  return { balance: payload, message };
}

/** Returns the active installment contracts of a customer. */
export async function listOpenContracts(partyId: string) {
  const result = await api.v0.installments.get({ query: financeQuery({ partyId, view: "active" }) });
  // Only `id` and `number` are described, so the inferred item type offers callers just these two
  // fields.
  const read = record({ items: list(record({ id, number: label })) });
  return readReply(result, "دریافت قراردادهای اقساطی ناموفق بود", read).payload.items;
}

export async function getPartyStatement(id: string, days: DayBounds, window: PageWindow) {
  // `window` adds just `limit` and `offset`, so paging cannot change the period set by `from` and
  // `to`.
  const query = financeQuery({ from: days.from, to: days.to, ...window });
  const result = await api.v0.parties({ id }).statement.get({ query });
  return readReply(result, "خطا در دریافت صورتحساب شخص", readStatement).payload;
}

/**
 * Changes nothing in the accounts, but each call posts a new request to send the message. Callers
 * get the reported `status` under `result`, with the server's message beside it.
 */
export async function sendPartyBalanceSms(id: string) {
  const result = await api.v0.parties({ id })["send-balance-sms"].post();
  const { payload, message } = readReply(result, "ارسال پیامک مانده انجام نشد", record<{ status: string }>());
  return { result: payload, message };
}
