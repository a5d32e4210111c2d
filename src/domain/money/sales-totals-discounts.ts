import { allocateLargestRemainder } from "./allocate";
import { type Amount, minAmount, sumAmounts } from "./amount";
import { invalidInput } from "./money-error";
import { isGiven, type Portion, portionOf, readAmount, readPortion } from "./sales-totals-input";
import { type PricedLine, takeOffLine } from "./sales-totals-lines";
import type { CampaignDiscountInput, DiscountInput, DiscountRow } from "./sales-totals-types";

/**
 * Applies the document's discounts in two passes. First, each campaign reduces its lines, by no more than what earlier
 * discounts left. Then come the discounts on the whole document, each applied to what the previous ones left.
 */
export function applyDiscounts(inputs: readonly DiscountInput[], lines: PricedLine[], currency: string) {
  const waiting = inputs.map((input, index) => {
    const row: DiscountRow = {
      index,
      kind: input.kind,
      ref: input.ref ?? null,
      lineAmount: 0n,
      invoiceAmount: 0n,
      amount: 0n,
      capped: false,
    };
    return { row, portion: readDiscount(input, row, lines, currency) };
  });

  const netBefore = sumAmounts(lines.map((line) => line.net));
  let remaining = netBefore;
  for (const { row, portion } of waiting) {
    row.invoiceAmount = minAmount(portionOf(remaining, portion), remaining);
    row.amount = row.lineAmount + row.invoiceAmount;
    remaining -= row.invoiceAmount;
  }
  return { rows: waiting.map(({ row }) => row), invoiceDiscount: netBefore - remaining, remaining };
}

function readDiscount(
  input: DiscountInput,
  row: DiscountRow,
  lines: PricedLine[],
  currency: string,
): Portion {
  const position = (row.index ?? 0) + 1;
  switch (input.kind) {
    case "CAMPAIGN":
      return { amount: applyCampaign(input, row, lines, currency, position), percent: null };
    case "MANUAL":
      return readPortion(input, currency, `تخفیف ${position}`);
    case "POINTS":
      return { amount: readAmount(input.amount, currency, `تخفیف امتیاز ${position}`), percent: null };
    default:
      throw invalidInput(`نوع تخفیف ${position} نامعتبر است.`);
  }
}

/** Applies the campaign's line discounts, and returns its discount on the whole document for the second pass. */
function applyCampaign(
  campaign: CampaignDiscountInput,
  row: DiscountRow,
  lines: PricedLine[],
  currency: string,
  position: number,
): Amount {
  const label = `تخفیف ${position}`;
  const entries = (campaign.lines ?? []).map(({ line: index, amount }) => {
    const line = Number.isInteger(index) ? lines[index] : undefined;
    if (!line) throw invalidInput(`${label} به ردیفی اشاره می‌کند که وجود ندارد.`);
    return { line, amount: readAmount(amount, currency, label) };
  });
  const invoice = isGiven(campaign.invoice) ? readAmount(campaign.invoice, currency, label) : 0n;
  const cap = isGiven(campaign.cap) ? readAmount(campaign.cap, currency, `سقف ${label}`) : null;

  let amounts = entries.map(({ amount }) => amount);
  if (cap !== null && sumAmounts(amounts) > cap) {
    amounts = allocateLargestRemainder(cap, amounts);
    row.capped = true;
  }
  for (const [index, { line }] of entries.entries()) row.lineAmount += takeOffLine(line, amounts[index]);

  // Only what was really taken off the lines uses up the cap. It may be less than the campaign's line discounts.
  const invoiceCap = cap === null ? invoice : cap - row.lineAmount;
  if (invoice <= invoiceCap) return invoice;
  row.capped = true;
  return invoiceCap;
}
