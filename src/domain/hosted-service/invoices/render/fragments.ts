/*
 * Turns an invoice snapshot into the Persian wording and small pieces of markup from which a
 * printed page is put together. The functions depend only on their arguments, and simple rows are
 * reused by the larger blocks. A piece with nothing to print comes back as undefined or an empty
 * list. Many templates here pass false or "" for an optional part, so they rely on html printing
 * nothing for such values.
 */
import { formatTehranClock } from "@/domain/dates/format-jalali";
import {
  amountToPersianWords,
  formatJalaliDate,
  formatMoneyFa,
  toPersianDigits,
} from "@/domain/invoices/format";
import type { BankAccountSnapshot } from "../party-snapshots";
import type { InvoicePriceRate, InvoiceSnapshot, InvoiceSnapshotLine } from "../snapshot";
import type { InvoiceRenderContext } from "./context";
import { html, type Markup } from "./markup";

// Texts and HTML fragments that the invoice templates share.

export const NO_VALUE = "—";

/**
 * Only the official template has the long legal titles; every other template shares the short
 * ones.
 */
export function documentTitle({ template, kind }: InvoiceSnapshot): string {
  const isProforma = kind === "PROFORMA";
  if (template !== "official") return isProforma ? "پیش‌فاکتور" : "فاکتور فروش";
  return isProforma ? "پیش‌فاکتور فروش کالا و خدمات" : "صورتحساب فروش کالا و خدمات";
}

/** Returns the revision number to print; undefined for the first revision and for an invoice that was replaced. */
export function shownRevision({ revisionNo = 0, replaced }: InvoiceSnapshot): string | undefined {
  // A missing revision number counts as 0, so a mark appears from revision 2 onwards.
  return revisionNo >= 2 && !replaced ? toPersianDigits(revisionNo) : undefined;
}

function revisionMark(snapshot: InvoiceSnapshot): Markup | undefined {
  const revision = shownRevision(snapshot);
  return revision ? html` <span class="revision">اصلاحیهٔ ${revision}</span>` : undefined;
}

export function numberOrPlaceholder(snapshot: InvoiceSnapshot): Markup {
  const { formattedNumber } = snapshot;
  // An invoice without a number is labelled as a draft, and then no revision mark is added either.
  // Otherwise bdi keeps the direction of the number from affecting the Persian text around it.
  if (!formattedNumber) return html`پیش‌نویس`;
  return html`<bdi>${toPersianDigits(formattedNumber)}</bdi>${revisionMark(snapshot)}`;
}

/**
 * Every payment type other than CASH is printed as credit, with the due date if there is one.
 */
export function paymentLabel({ paymentType, dueDate }: InvoiceSnapshot): string {
  if (paymentType === "CASH") return "نقد";
  return dueDate ? `نسیه — سررسید: ${formatJalaliDate(dueDate)}` : "نسیه";
}

export const moneyCell = (amount: number) => formatMoneyFa(amount);

/** Keeps the characters of a number or code in left-to-right order inside Persian text. */
export const ltr = (text: string) => html`<span dir="ltr">${text}</span>`;

/**
 * The sign is joined to the number before wrapping, so both sit in one left-to-right span and the
 * sign stays in front. Callers pass the size of the amount and choose the sign themselves.
 */
export const signedMoney = (sign: "+" | "−", amount: number) => ltr(sign + moneyCell(amount));

/**
 * Adds the line's own discount and its part of the invoice discount: 500 and 200 give 700.
 */
export const lineDiscountOf = ({ lineDiscount, invoiceDiscountShare }: InvoiceSnapshotLine) =>
  lineDiscount + invoiceDiscountShare;

type Value = Markup | string;

export const metaRow = (label: Value, value: Value) =>
  html`<div class="row"><span class="muted">${label}</span><span>${value}</span></div>`;

export const totalRow = (label: Value, value: Value) =>
  html`<div class="row"><span>${label}</span><span class="figure">${value}</span></div>`;

export const grandRow = (label: string, amount: number, { currencyLabel }: InvoiceSnapshot) =>
  html`<div class="row grand"><span>${label}</span><span class="figure">${moneyCell(amount)} ${currencyLabel}</span></div>`;

export const amountInWordsLine = ({ totals, currencyLabel }: InvoiceSnapshot) =>
  html`<div class="words">مبلغ به حروف: <b>${amountToPersianWords(totals.total)} ${currencyLabel}</b></div>`;

export function noteBlock({ note }: InvoiceSnapshot): Markup | undefined {
  if (!note) return undefined;
  // The pattern tries \r\n first, so a Windows line end gives one break, not two. The break goes
  // before each line except the first, which leaves none at the end.
  const lines = note.split(/\r\n|\r|\n/).map((line, index) => html`${index > 0 && html`<br>`}${line}`);
  return html`<section class="notes"><div class="section-title">توضیحات</div>${lines}</section>`;
}

export function stampImage({ snapshot, assets }: InvoiceRenderContext): Markup | undefined {
  // The stamp needs both the setting stored in the snapshot and an image to show; either one alone
  // prints nothing.
  if (!snapshot.showStamp || !assets.stampSrc) return undefined;
  return html`<img class="stamp" src="${assets.stampSrc}" alt="مهر فروشنده">`;
}

export const logoImage = ({ assets }: InvoiceRenderContext) =>
  assets.logoSrc ? html`<img class="logo" src="${assets.logoSrc}" alt="">` : undefined;

/**
 * Leaves out adjustments of zero, which would only print an empty charge. A snapshot without
 * adjustments gives an empty list.
 */
export const shownAdjustments = ({ adjustments = [] }: InvoiceSnapshot) =>
  adjustments.filter(({ amount }) => amount > 0);

export const adjustmentTotalRows = (snapshot: InvoiceSnapshot) =>
  shownAdjustments(snapshot).map(({ name, direction, amount }) =>
    totalRow(name, signedMoney(direction === "DEDUCTION" ? "−" : "+", amount)),
  );

/**
 * Amounts are stored without regard to direction, so deductions are negated here: an addition of
 * 300 and a deduction of 100 give 200. Without adjustments the result is 0.
 */
export const adjustmentNetOf = ({ adjustments = [] }: InvoiceSnapshot) =>
  adjustments.reduce((net, { direction, amount }) => net + (direction === "DEDUCTION" ? -amount : amount), 0);

/** Returns the settlement only if a deposit was paid and a balance remains; otherwise nothing is printed about it. */
export function openSettlement({ settlement }: InvoiceSnapshot) {
  // An invoice with nothing paid and one that is fully paid both give undefined, so the settlement
  // rows appear only for a part payment.
  return settlement && settlement.paid > 0 && settlement.remaining > 0 ? settlement : undefined;
}

export function settlementTotalRows(snapshot: InvoiceSnapshot): Markup[] {
  const settlement = openSettlement(snapshot);
  if (!settlement) return [];
  const { paid, remaining, dueDate } = settlement;
  // The due date row is spread in, so without a date the list has two rows and no empty entry.
  return [
    totalRow("پرداخت‌شده (بیعانه)", moneyCell(paid)),
    grandRow("مانده", remaining, snapshot),
    ...(dueDate ? [totalRow("موعد تسویه", formatJalaliDate(dueDate))] : []),
  ];
}

export const priceRateLines = (
  { priceRates = [], currencyLabel }: InvoiceSnapshot,
  className = "rate",
): Markup[] =>
  priceRates.map(
    (rate) =>
      html`<div class="${className}">نرخ هر ${rate.unitLabel}: <b>${moneyCell(rate.value)}</b> ${currencyLabel}${rateTime(rate)}</div>`,
  );

function rateTime({ at }: InvoicePriceRate): Markup | undefined {
  // If no clock time comes back, only the part in brackets is dropped and the rate itself is still
  // printed.
  const time = formatTehranClock(at);
  return time ? html` (ساعت <bdi>${time}</bdi>)` : undefined;
}

export function bankAccountsBlock(
  { snapshot: { bankAccounts } }: InvoiceRenderContext,
  { compact = false } = {},
): Markup | undefined {
  if (bankAccounts.length === 0) return undefined;
  // Both row functions take the same account, so the compact option changes only the content of a
  // row, not the block around it.
  const row = compact ? compactAccount : fullAccount;
  return html`<section class="accounts"><div class="section-title">روش‌های پرداخت</div>${bankAccounts.map(
    (account) => html`<div class="account">${row(account)}</div>`,
  )}</section>`;
}

function fullAccount({ bankName, holderName, cardNumber, iban, accountNumber }: BankAccountSnapshot): Markup {
  // Empty codes are removed before the separators are added, so an account with only a card and an
  // account number shows one bar between them. The IBAN keeps its Latin characters, while the
  // other two are printed with Persian digits.
  const codes = [
    cardNumber && html`کارت: ${ltr(toPersianDigits(cardNumber))}`,
    iban && html`شبا: ${ltr(iban)}`,
    accountNumber && html`حساب: ${ltr(toPersianDigits(accountNumber))}`,
  ].filter(Boolean);
  // The separator depends on the position in the filtered list, so the first code shown has none
  // before it.
  return html`<b>${bankName}</b>${holderName && ` — به نام ${holderName}`}<br><span class="codes">${codes.map(
    (code, index) => html`${index > 0 && "\u00a0|\u00a0"}${code}`,
  )}</span>`;
}

/**
 * The short form leaves out the IBAN and the account number, so an account without a card shows
 * only its bank and holder.
 */
const compactAccount = ({ bankName, holderName, cardNumber }: BankAccountSnapshot) =>
  html`${bankName}${holderName && ` — ${holderName}`}<br>${cardNumber && ltr(toPersianDigits(cardNumber))}`;
