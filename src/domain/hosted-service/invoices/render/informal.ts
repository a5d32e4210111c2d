/*
 * Lays out the simple invoice sheet as an HTML body plus its own CSS. The body runs from header to
 * buyer line, item table and a bottom block that sets remarks beside totals and the signature box.
 * Each section is built from the invoice snapshot, with the wider context passed on only where
 * images or bank accounts are drawn. Sections return `Markup`, so nesting them does not escape
 * them twice, while plain strings are escaped on insertion. Optional parts evaluate to a falsy
 * value, which `html` renders as nothing.
 */
import { formatJalaliDate, formatQuantityFa, toPersianDigits } from "@/domain/invoices/format";
import type { InvoiceSnapshot, InvoiceSnapshotLine } from "../snapshot";
import type { InvoiceRenderContext } from "./context";
import {
  adjustmentTotalRows,
  amountInWordsLine,
  bankAccountsBlock,
  documentTitle,
  grandRow,
  lineDiscountOf,
  logoImage,
  ltr,
  metaRow,
  moneyCell,
  NO_VALUE,
  noteBlock,
  numberOrPlaceholder,
  paymentLabel,
  priceRateLines,
  settlementTotalRows,
  stampImage,
  totalRow,
} from "./fragments";
import { html, type Markup } from "./markup";

/**
 * Unwraps the combined `Markup` to a string at the very end. The caller must insert that string as
 * finished HTML, since escaping it again would show the tags as text.
 */
export function buildInformalBody(context: InvoiceRenderContext): string {
  const { snapshot } = context;
  return html`${header(context)}
${buyerLine(snapshot)}
${linesTable(snapshot.lines)}
<div class="bottom">
  <div class="side">${amountInWordsLine(snapshot)}${priceRateLines(snapshot)}${noteBlock(snapshot)}${bankAccountsBlock(context)}</div>
  <div class="totals">
    ${totalRows(snapshot)}
    <div class="signature"><div class="muted">مهر و امضای فروشنده</div>${stampImage(context)}</div>
  </div>
</div>`.text;
}

function header(context: InvoiceRenderContext): Markup {
  const { snapshot } = context;
  // A null or empty phone or address drops its whole contact line, label included. Digits are made
  // Persian while the phone is still plain text, because converting escaped text would also change
  // the digits inside entities.
  const { name, phone, address } = snapshot.seller;
  return html`<header class="header">
  <div class="brand">${logoImage(context)}<div>
    <div class="seller">${name}</div>
    ${phone && html`<div class="contact">تلفن: ${ltr(toPersianDigits(phone))}</div>`}
    ${address && html`<div class="contact">${address}</div>`}
  </div></div>
  <div class="meta">
    <div class="title">${documentTitle(snapshot)}</div>
    ${metaRow("شماره", numberOrPlaceholder(snapshot))}
    ${metaRow("تاریخ", formatJalaliDate(snapshot.issueDate))}
    ${metaRow("پرداخت", paymentLabel(snapshot))}
  </div>
</header>`;
}

function buyerLine({ buyer }: InvoiceSnapshot): Markup {
  // An invoice without a buyer still gets this line, naming a walk-in customer.
  if (!buyer) return html`<div class="buyer">خریدار: مشتری متفرقه</div>`;
  const mobile = buyer.mobile && html` \u00a0—\u00a0 تلفن: ${ltr(toPersianDigits(buyer.mobile))}`;
  return html`<div class="buyer">خریدار: <b>${buyer.name}</b>${mobile}</div>`;
}

function linesTable(lines: readonly InvoiceSnapshotLine[]): Markup {
  // Decided once for the whole table, so the heading and every row agree on whether the discount
  // column exists. A share of the invoice discount counts too: one line with a share of 15 gives
  // every other row a discount cell, filled with the placeholder.
  const hasDiscounts = lines.some((line) => line.lineDiscount > 0 || line.invoiceDiscountShare > 0);
  const rows = lines.map((line, index) => {
    const discount = lineDiscountOf(line);
    return html`<tr>
  <td class="center">${toPersianDigits(index + 1)}</td>
  <td class="name">${line.name}${line.note && html`<div class="line-note">${line.note}</div>`}</td>
  <td class="center">${formatQuantityFa(line.quantity)}${line.unitLabel && ` ${line.unitLabel}`}</td>
  <td class="money">${moneyCell(line.unitPrice)}</td>
  ${hasDiscounts && html`<td class="money">${discount > 0 ? moneyCell(discount) : NO_VALUE}</td>`}
  <td class="money">${moneyCell(line.lineTotal)}</td>
</tr>`;
  });
  return html`<table>
<thead><tr><th>ردیف</th><th>شرح</th><th>مقدار</th><th>مبلغ واحد</th>${hasDiscounts && html`<th>تخفیف</th>`}<th>جمع</th></tr></thead>
<tbody>${rows}</tbody>
</table>`;
}

function totalRows(snapshot: InvoiceSnapshot): Markup[] {
  const { subtotal, lineDiscountTotal, invoiceDiscountAmount, taxTotal, total } = snapshot.totals;
  // Returns an array so that the result can be spread: a zero amount adds no row at all. With a
  // subtotal of 200, no discounts, tax of 20 and a total of 220, only the tax row appears between
  // subtotal and payable amount.
  const ifAny = (label: string, amount: number) => (amount > 0 ? [totalRow(label, moneyCell(amount))] : []);
  return [
    totalRow("جمع اقلام", moneyCell(subtotal)),
    ...ifAny("تخفیف ردیف‌ها", lineDiscountTotal),
    ...ifAny("تخفیف فاکتور", invoiceDiscountAmount),
    ...ifAny("ارزش افزوده", taxTotal),
    ...adjustmentTotalRows(snapshot),
    grandRow("مبلغ قابل پرداخت", total, snapshot),
    ...settlementTotalRows(snapshot),
  ];
}

/**
 * Added after the shared CSS, so `.grand` here only adds a font size to the weight and border set
 * there. The `min-width: 0` rules let the flexible columns shrink below their content's width
 * instead of pushing the fixed ones out.
 */
export const buildInformalCss = () => `
.header { display: flex; justify-content: space-between; gap: 6mm; padding-bottom: 4mm; margin-bottom: 4mm; border-bottom: 2px solid #222; }
.brand { display: flex; gap: 4mm; align-items: center; min-width: 0; }
.logo { max-height: 18mm; max-width: 30mm; object-fit: contain; flex-shrink: 0; }
.seller { font-size: 1.5em; font-weight: 700; }
.contact { font-size: 0.9em; color: #666; }
.meta { min-width: 42mm; flex-shrink: 0; }
.title { font-size: 1.2em; font-weight: 700; }
.buyer { margin-bottom: 2mm; }
.bottom { display: flex; justify-content: space-between; align-items: flex-start; gap: 6mm; margin-top: 3mm; }
.side { flex: 1; min-width: 0; }
.totals { min-width: 52mm; border: 1px solid #bbb; border-radius: 2mm; padding: 3mm; break-inside: avoid; }
.grand { font-size: 1.05em; }
.signature { min-height: 22mm; margin-top: 3mm; text-align: center; }
.stamp { max-height: 24mm; max-width: 34mm; object-fit: contain; opacity: 0.9; }
`;
