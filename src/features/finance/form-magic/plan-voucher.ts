import { TREASURY_METHOD_LABELS } from "@/domain/accounting/codes";
import type { VoucherDirection } from "@/domain/accounting/document-records";
import type { IsoDay } from "@/domain/dates/jalali";
import { faNumber } from "@/domain/text/fa-number";
import type { ChequeForm, IssuedChequeForm } from "../vouchers/cheque-entry";
import type { VoucherMethod } from "../vouchers/voucher-options";
import {
  emptyPlan,
  type FormMagicOption,
  type FormMagicPick,
  type FormMagicPlan,
  idReviewOptions,
} from "./plan";
import {
  fillOrKeep,
  hasParty,
  planAmount,
  planDate,
  planText,
  reviewPerson,
  reviewPersonWithoutParty,
} from "./plan-steps";
import {
  exactValue,
  type FormMagicResult,
  type IdMatch,
  type PersonMatch,
  type VoucherMagicLine,
} from "./reply";

/** The fields of the receipt or payment form that can be filled from a voice note or photos. */
export interface VoucherMagicState {
  direction: VoucherDirection;
  partyless: boolean;
  party: { id: string; displayName: string } | null;
  amount: number;
  method: VoucherMethod;
  chosenAccountId: string | null;
  cheque: ChequeForm;
  issued: IssuedChequeForm;
  daysAgo: number;
  note: string;
}

interface VoucherMagicOptions {
  /** True if the form was opened for a receipt or a payment. Form magic then does not change the direction. */
  directionFixed: boolean;
  initialMethod: VoucherMethod;
  currencyCode: string;
  accountIdsFor: (method: VoucherMethod, direction: VoucherDirection) => ReadonlySet<string>;
  today: IsoDay;
}

type Plan = FormMagicPlan<VoucherMagicState>;

export function planVoucherMagic(
  state: VoucherMagicState,
  { fields, source }: FormMagicResult<"treasury-voucher">,
  options: VoucherMagicOptions,
): Plan {
  const plan = emptyPlan({ ...state });
  const { direction, party, lines, effectiveDate, description } = fields;
  if (!options.directionFixed && direction && direction !== state.direction) {
    plan.next.direction = direction;
    plan.filled.push(direction === "RECEIPT" ? "نوع: دریافت" : "نوع: پرداخت");
  }
  if (party) planParty(plan, party);
  const [line, ...others] = lines;
  if (line) {
    planMethod(plan, line, options.initialMethod);
    planAmount(plan, line.amount, { from: source.currencyCode, to: options.currencyCode });
    planAccount(plan, line, options);
    planCheque(plan, line);
  }
  if (others.length > 0) {
    const methods = others.map(({ method }) => methodLabel(method)).join("، ");
    plan.notes.push(
      `${faNumber(others.length)} ردیف دیگر هم خوانده شد (${methods})؛ این فرم یک ردیف دارد. بقیه را جدا ثبت کنید.`,
    );
  }
  planDate(plan, effectiveDate, options.today);
  const reference = line?.reference?.trim();
  const note = [description?.trim(), reference && `شمارهٔ پیگیری ${reference}`].filter(Boolean).join(" — ");
  planText(plan, "note", "شرح", note);
  return plan;
}

const methodLabel = (method: VoucherMagicLine["method"]) => TREASURY_METHOD_LABELS[method ?? ""] ?? "سایر";

function planParty(plan: Plan, match: PersonMatch) {
  const title = "طرف‌حساب";
  const person = exactValue(match);
  if (plan.next.partyless || plan.next.party) plan.kept.push(title);
  else if (!person) reviewPerson(plan, { match, key: "party", title, noun: "شخص", accepts: hasParty });
  else if (!person.partyId) reviewPersonWithoutParty(plan, "party", title, person);
  else fillOrKeep(plan, title, false, { party: { id: person.partyId, displayName: person.name } });
}

/** Sets the payment method, unless the user has already changed it or chosen an account. */
function planMethod(plan: Plan, { method }: VoucherMagicLine, initialMethod: VoucherMethod) {
  const { method: current, chosenAccountId } = plan.next;
  if (!method || method === "OTHER" || method === current) return;
  if (current === initialMethod && chosenAccountId === null) {
    plan.next.method = method;
    plan.filled.push(`روش: ${methodLabel(method)}`);
  } else {
    plan.kept.push("روش پرداخت");
  }
}

function planAccount(plan: Plan, line: VoucherMagicLine, { accountIdsFor }: VoucherMagicOptions) {
  const { method, direction, chosenAccountId } = plan.next;
  const { account } = line;
  // A received cheque is first kept in a cash box, so the account that was read does not apply.
  if (!account || (method === "CHEQUE" && direction === "RECEIPT")) return;
  const allowedIds = accountIdsFor(method, direction);
  const id = exactValue(account);
  if (chosenAccountId || (id && allowedIds.has(id))) {
    fillOrKeep(plan, "حساب", chosenAccountId !== null, { chosenAccountId: id });
    return;
  }
  const options = idReviewOptions(account, allowedIds).map((option) => ({
    ...option,
    value: { kind: "account", accountId: option.value, name: option.label } satisfies FormMagicPick,
  }));
  const message = accountMessage(account, options, line);
  plan.review.push({ key: "account", title: "حساب", message, options });
}

function accountMessage(
  { status, label, raw }: IdMatch,
  options: readonly FormMagicOption[],
  line: VoucherMagicLine,
): string {
  if (status === "EXACT") {
    return `«${label}» با روش ${methodLabel(line.method)} جور نیست؛ حساب را انتخاب کنید.`;
  }
  return options.length > 0
    ? `«${raw}»: ${faNumber(options.length)} حساب ممکن است. یکی را انتخاب کنید.`
    : `حساب «${raw}» پیدا نشد؛ از فرم انتخاب کنید.`;
}

/** Fills the empty fields of the cheque in the form: the received one for receipts, the issued one for payments. */
function planCheque(plan: Plan, { cheque: read }: VoucherMagicLine) {
  const { method, direction, cheque, issued } = plan.next;
  if (method !== "CHEQUE" || !read) return;
  const isReceived = direction === "RECEIPT";
  const current = isReceived ? cheque : issued;
  const gap = (now: string | null, text: string | null | undefined) =>
    now?.trim() ? undefined : text?.trim() || undefined;
  const number = gap(current.number, read.number);
  const dueDate = gap(current.dueDate, read.dueDate);
  const sayadId = gap(current.sayadId, read.sayadId);
  const bankName = isReceived ? gap(cheque.bankName, read.bankName) : undefined;
  if (!number && !dueDate && !sayadId && !bankName) return;
  const changes = { ...(number && { number }), ...(dueDate && { dueDate }), ...(sayadId && { sayadId }) };
  if (isReceived) plan.next.cheque = { ...cheque, ...changes, ...(bankName && { bankName }) };
  // The number that was read replaces a selected cheque book leaf, which has its own number.
  else plan.next.issued = { ...issued, ...changes, ...(number && { leafId: null }) };
  plan.filled.push("اطلاعات چک");
}

export function applyVoucherPick(state: VoucherMagicState, pick: FormMagicPick): VoucherMagicState {
  if (pick.kind === "account") return { ...state, chosenAccountId: pick.accountId };
  if (pick.kind !== "party" || !pick.party.partyId) return state;
  const { partyId: id, name: displayName } = pick.party;
  return { ...state, partyless: false, party: { id, displayName } };
}
