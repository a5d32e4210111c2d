/*
 * Turns an invoice snapshot into the HTML body and the styles of a compact Persian receipt.
 * Control starts in buildThermalBody, which joins header, item lines, totals, note, bank accounts
 * and stamp in reading order and takes the plain text only at the end. The helpers return markup
 * or lists of it, so nested pieces stay markup until that last step. Apart from adding two
 * discounts together, the code does no arithmetic on amounts; they come from the snapshot and the
 * shared fragments.
 */
import { formatJalaliDate, formatQuantityFa, toPersianDigits } from "@/domain/invoices/format";
import type { InvoiceSnapshot, InvoiceSnapshotLine } from "../snapshot";
import type { InvoiceRenderContext } from "./context";
import {
  adjustmentTotalRows,
  bankAccountsBlock,
  documentTitle,
  grandRow,
  lineDiscountOf,
  logoImage,
  ltr,
  moneyCell,
  numberOrPlaceholder,
  paymentLabel,
  priceRateLines,
  settlementTotalRows,
  signedMoney,
  stampImage,
  totalRow,
} from "./fragments";
import { html, type Markup } from "./markup";

const SEPARATOR = html`<div class="separator"></div>`;

export function buildThermalBody(context: InvoiceRenderContext): string {
  const { snapshot } = context;
  return html`${header(context)}
${SEPARATOR}
${metaRows(snapshot)}
${SEPARATOR}
${snapshot.lines.map(lineBlock)}
${SEPARATOR}
${totalRows(snapshot)}
${priceRateLines(snapshot, "small")}
${snapshot.note && html`${SEPARATOR}<p class="small">${snapshot.note}</p>`}
${bankAccountsBlock(context, { compact: true })}
${stampImage(context)}`.text;
}

/**
 * A null or empty phone or address stops at `&&`, so its div is not built.
 */
function header(context: InvoiceRenderContext): Markup {
  const { name, phone, address } = context.snapshot.seller;
  return html`<header class="header">
  ${logoImage(context)}
  <div class="seller">${name}</div>
  ${phone && html`<div class="contact">تلفن: ${ltr(toPersianDigits(phone))}</div>`}
  ${address && html`<div class="contact">${address}</div>`}
</header>`;
}

/**
 * The buyer row is spread from a list of one or none, so an invoice without a buyer adds no
 * element at all.
 */
const metaRows = (snapshot: InvoiceSnapshot) => [
  totalRow(documentTitle(snapshot), numberOrPlaceholder(snapshot)),
  totalRow("تاریخ", formatJalaliDate(snapshot.issueDate)),
  ...(snapshot.buyer ? [totalRow("خریدار", snapshot.buyer.name)] : []),
  totalRow("پرداخت", paymentLabel(snapshot)),
];

/**
 * Runs as the callback of `map`, so the index counts from 0 and the first item is printed as ۱.
 */
function lineBlock(line: InvoiceSnapshotLine, index: number): Markup {
  const discount = lineDiscountOf(line);
  const quantity = formatQuantityFa(line.quantity) + (line.unitLabel ? ` ${line.unitLabel}` : "");
  return html`<div class="line">
  <div class="line-name">${toPersianDigits(index + 1)}. ${line.name}</div>
  ${totalRow(`${quantity} × ${moneyCell(line.unitPrice)}`, moneyCell(line.lineTotal))}
  ${discount > 0 && html`<div class="small">${totalRow("تخفیف", signedMoney("−", discount))}</div>`}
  ${line.note && html`<div class="line-note">${line.note}</div>`}
</div>`;
}

function totalRows(snapshot: InvoiceSnapshot): Markup[] {
  const { subtotal, lineDiscountTotal, invoiceDiscountAmount, taxTotal, total } = snapshot.totals;
  // Both kinds of discount share one row: 500 off the lines and 300 off the invoice are shown as
  // 800.
  const discount = lineDiscountTotal + invoiceDiscountAmount;
  // The discount and tax rows appear only above zero. The payable row is always there and shows
  // the stored total, not a sum of the rows above it.
  return [
    totalRow("جمع اقلام", moneyCell(subtotal)),
    ...(discount > 0 ? [totalRow("تخفیف", signedMoney("−", discount))] : []),
    ...(taxTotal > 0 ? [totalRow("ارزش افزوده", moneyCell(taxTotal))] : []),
    ...adjustmentTotalRows(snapshot),
    grandRow("قابل پرداخت", total, snapshot),
    ...settlementTotalRows(snapshot),
  ];
}

/**
 * Sizes in em follow the surrounding font size, while those in mm stay fixed on paper.
 * `break-inside: avoid` keeps an item's name, price and note together at a page break.
 */
export const buildThermalCss = () => `
.header { text-align: center; }
.logo { max-height: 12mm; max-width: 20mm; object-fit: contain; }
.seller { font-size: 1.15em; font-weight: 800; }
.contact { font-size: 0.85em; }
.separator { border-top: 1px dashed #222; margin: 2mm 0; }
.row { margin-top: 0.4mm; }
.grand { font-size: 1.1em; font-weight: 800; border-top-style: dashed; }
.line { margin-top: 1.5mm; break-inside: avoid; }
.line-name { font-weight: 600; }
.small, .line-note { font-size: 0.9em; }
p.small { margin: 0; }
.accounts { text-align: center; }
.account { font-size: 0.88em; }
.stamp { display: block; margin: 2mm auto 0; max-height: 18mm; max-width: 24mm; object-fit: contain; opacity: 0.9; }
`;
