import type { PartyStatementPage } from "@/domain/accounting/ledger-records";
import type { MoneyValue } from "@/domain/accounting/records";
import { financeV0, unwrapEnvelope } from "../envelope";
import type { FinancePage } from "../paging";
import { financeQuery } from "../query";
import type { PageWindow } from "./money-accounts";

/** A customer or supplier with whom the shop has an account. */
export type Party = {
  id: string;
  displayName: string;
  mobile: string | null;
  roles?: string[];
  balances?: {
    /** Above zero the party owes the shop. */
    net: MoneyValue;
    receivable?: MoneyValue;
    payable?: MoneyValue;
  } | null;
};

export type PartyDetail = {
  party: Pick<Party, "id" | "displayName" | "mobile" | "roles">;
  balances: { net: MoneyValue; overdueAmount?: MoneyValue | null; overdueCount?: number | null } | null;
};

export type PartyView = "debtors" | "creditors";

export async function listPartyBalances({
  view,
  q,
  limit,
  offset,
}: PageWindow & { view: PartyView; q?: string }) {
  const result = await financeV0.parties.get({ query: financeQuery({ view, q: q?.trim(), limit, offset }) });
  return unwrapEnvelope<FinancePage<Party>>(result, "خطا در دریافت فهرست اشخاص").payload;
}

export async function searchParties({ q, limit, offset }: PageWindow & { q?: string }) {
  const result = await financeV0.parties.get({ query: financeQuery({ q: q?.trim(), limit, offset }) });
  return unwrapEnvelope<FinancePage<Party>>(result, "خطا در جستجوی اشخاص").payload;
}

export async function getParty(id: string) {
  const result = await financeV0.parties({ id }).get();
  return unwrapEnvelope<PartyDetail>(result, "خطا در دریافت اطلاعات شخص").payload;
}

export async function getPartyBalance(id: string) {
  const result = await financeV0.parties({ id }).balance.get();
  const { payload, message } = unwrapEnvelope<{ net: MoneyValue }>(result, "خطا در دریافت ماندهٔ شخص");
  return { balance: payload, message };
}

export async function getPartyStatement(id: string, { limit, offset }: PageWindow = {}) {
  const result = await financeV0.parties({ id }).statement.get({ query: financeQuery({ limit, offset }) });
  return unwrapEnvelope<PartyStatementPage>(result, "خطا در دریافت صورتحساب شخص").payload;
}

export async function sendPartyBalanceSms(id: string) {
  const result = await financeV0.parties({ id })["send-balance-sms"].post();
  const { payload, message } = unwrapEnvelope<{ status: string }>(result, "ارسال پیامک مانده انجام نشد");
  return { result: payload, message };
}
