/*
 * Lays out the formal invoice: header, seller and buyer boxes, an eleven-column item table,
 * payment details and two signature boxes. The table body holds one row per line, followed by
 * closing rows that carry the sums, adjustments and any open settlement. Headings, line cells and
 * the column spans of the closing rows must all add up to the same eleven columns. The whole table
 * is scaled by `officialTableZoom`, which has its own column count and widths, so a change of
 * columns has to be made there as well.
 */
import { formatJalaliDate, formatQuantityFa, toPersianDigits } from "@/domain/invoices/format";
import type { BuyerSnapshot, SellerSnapshot } from "../party-snapshots";
import type { InvoiceSnapshot, InvoiceSnapshotLine } from "../snapshot";
import type { InvoiceRenderContext } from "./context";
import {
  adjustmentNetOf,
  amountInWordsLine,
  bankAccountsBlock,
  documentTitle,
  lineDiscountOf,
  logoImage,
  ltr,
  moneyCell,
  NO_VALUE,
  noteBlock,
  numberOrPlaceholder,
  openSettlement,
  paymentLabel,
  priceRateLines,
  shownAdjustments,
  signedMoney,
  stampImage,
} from "./fragments";
import { html, type Markup } from "./markup";
import { officialTableZoom } from "./table-zoom";

/**
 * The order must match the cells in `lineRow`, which are placed by position alone.
 */
const COLUMNS = [
  "ردیف",
  "شناسه کالا/خدمت",
  "شرح کالا یا خدمت",
  "مقدار",
  "واحد",
  "مبلغ واحد",
  "مبلغ کل",
  "تخفیف",
  "پس از تخفیف",
  "ارزش افزوده",
  "جمع",
];

export function buildOfficialBody(context: InvoiceRenderContext): string {
  const { snapshot } = context;
  // An empty span stands in for a missing logo, so the flex header keeps its three items. The zoom
  // is turned into a string because `html` does not accept numbers.
  return html`<header class="header">
  ${logoImage(context) ?? html`<span></span>`}
  <div class="title">${documentTitle(snapshot)}</div>
  <div class="meta">
    <div>شماره: <b>${numberOrPlaceholder(snapshot)}</b></div>
    <div>تاریخ: ${formatJalaliDate(snapshot.issueDate)}</div>
  </div>
</header>
${partyBlock("مشخصات فروشنده", snapshot.seller)}
${partyBlock("مشخصات خریدار", snapshot.buyer)}
<table style="zoom: ${String(officialTableZoom(context))}">
<thead><tr>${COLUMNS.map((column) => html`<th>${column}</th>`)}</tr></thead>
<tbody>${snapshot.lines.map(lineRow)}${closingRows(snapshot)}</tbody>
</table>
${amountInWordsLine(snapshot)}
${priceRateLines(snapshot)}
<div class="payment">شرایط پرداخت: <b>${paymentLabel(snapshot)}</b></div>
${noteBlock(snapshot)}
${bankAccountsBlock(context)}
<div class="signatures">
  <div class="signature"><div class="muted">مهر و امضای فروشنده</div>${stampImage(context)}</div>
  <div class="signature"><div class="muted">مهر و امضای خریدار</div></div>
</div>`.text;
}

/**
 * A null party, as with a walk-in buyer, gets a single name cell in place of the full set of
 * details.
 */
export function partyBlock(title: string, party: SellerSnapshot | BuyerSnapshot | null): Markup {
  return html`<section class="party"><div class="party-title">${title}</div><div class="party-cells">${
    party ? partyCells(party) : partyCell("نام", "مشتری متفرقه")
  }</div></section>`;
}

/**
 * A string value is escaped on insertion, while `Markup` such as the result of `ltr` goes in
 * unchanged.
 */
const partyCell = (label: string, value: Markup | string, className = "") =>
  html`<div class="${className}"><span class="muted">${label}:</span> ${value}</div>`;

function partyCells(party: SellerSnapshot | BuyerSnapshot): Markup[] {
  const isCompany = party.legalType === "COMPANY";
  // Tells seller from buyer by whether the key exists, not by its value: a seller whose phone is
  // null gets the placeholder and is never asked for a mobile.
  const phone = "phone" in party ? party.phone : party.mobile;
  // Null, undefined and empty values all become the placeholder, so a missing detail keeps its
  // labelled cell.
  const inPersian = (value: unknown) => (value ? toPersianDigits(String(value)) : NO_VALUE);
  // A company gets seven cells and anyone else six, as only companies have a registration number.
  // The address comes last and spans the full width of the three-column grid.
  return [
    partyCell("نام", inPersian(party.name)),
    partyCell(isCompany ? "شناسه ملی" : "کد ملی", inPersian(party.nationalId)),
    partyCell("کد اقتصادی", inPersian(party.economicCode)),
    ...(isCompany ? [partyCell("شماره ثبت", inPersian(party.registrationNumber))] : []),
    partyCell("کد پستی", inPersian(party.postalCode)),
    partyCell("تلفن", ltr(inPersian(phone))),
    partyCell("نشانی", party.address || NO_VALUE, "wide"),
  ];
}

/**
 * Shows the placeholder for zero, and for negative amounts too.
 */
const moneyOrNone = (amount: number) => (amount > 0 ? moneyCell(amount) : NO_VALUE);

/**
 * The amounts read as a calculation across the row: base, discount, base after discount, tax,
 * total. For 2 × 100 at 10 percent tax that is 200, a dash, 200, 20 and 220. A line without a unit
 * is counted in pieces.
 */
const lineRow = (line: InvoiceSnapshotLine, index: number) => html`<tr>
  <td class="center">${toPersianDigits(index + 1)}</td>
  <td class="center goods-id">${line.nationalId ? ltr(line.nationalId) : NO_VALUE}</td>
  <td class="name">${line.name}${line.note && html`<div class="line-note">${line.note}</div>`}</td>
  <td class="center">${formatQuantityFa(line.quantity)}</td>
  <td class="center">${line.unitLabel || "عدد"}</td>
  <td class="money">${moneyCell(line.unitPrice)}</td>
  <td class="money">${moneyCell(line.lineBase)}</td>
  <td class="money">${moneyOrNone(lineDiscountOf(line))}</td>
  <td class="money">${moneyCell(line.taxableBase)}</td>
  <td class="money">${moneyOrNone(line.taxAmount)}</td>
  <td class="money">${moneyCell(line.lineTotal)}</td>
</tr>`;

function closingRows(snapshot: InvoiceSnapshot): Markup[] {
  const { subtotal, lineDiscountTotal, invoiceDiscountAmount, taxTotal, total } = snapshot.totals;
  const discounts = lineDiscountTotal + invoiceDiscountAmount;
  // Additions minus deductions, so 100 and −30 give 70. The sum row subtracts it from the total to
  // show the amount before adjustments: 290 − 70 = 220. If the adjustments cancel out, their rows
  // still appear, but the payable row is left out because it would repeat the sum row's total.
  const adjustmentNet = adjustmentNetOf(snapshot);
  const settlement = openSettlement(snapshot);
  // The sum row's label spans six columns and is followed by five amounts, which line up under the
  // columns from the line base to the line total. The later rows put everything into the last
  // column.
  return [
    html`<tr class="sum">
  <td colspan="6" class="center">جمع کل</td>
  <td class="money">${moneyCell(subtotal)}</td>
  <td class="money">${moneyOrNone(discounts)}</td>
  <td class="money">${moneyCell(subtotal - discounts)}</td>
  <td class="money">${moneyOrNone(taxTotal)}</td>
  <td class="money"><b>${moneyCell(total - adjustmentNet)}</b></td>
</tr>`,
    ...shownAdjustments(snapshot).map(({ name, direction, amount }) =>
      closingRow(name, direction === "DEDUCTION" ? signedMoney("−", amount) : moneyCell(amount)),
    ),
    ...(adjustmentNet === 0 ? [] : [sumRow("مبلغ قابل پرداخت", total)]),
    ...(settlement
      ? [
          closingRow("پرداخت‌شده (بیعانه)", moneyCell(settlement.paid)),
          sumRow(
            settlement.dueDate ? `مانده — موعد تسویه: ${formatJalaliDate(settlement.dueDate)}` : "مانده",
            settlement.remaining,
          ),
        ]
      : []),
  ];
}

/**
 * Ten spanned columns and one amount make up the eleven of the table.
 */
const closingRow = (label: string, value: Markup | string, className = "") =>
  html`<tr class="${className}"><td colspan="10" class="center">${label}</td><td class="money">${value}</td></tr>`;

const sumRow = (label: string, amount: number) => closingRow(label, html`<b>${moneyCell(amount)}</b>`, "sum");

/**
 * The side padding of `th, td` replaces the wider shared one. `officialTableZoom` counts these 2 ×
 * 1.5mm as 3mm per column, so the two must change together or the table may no longer fit the
 * paper.
 */
export const buildOfficialCss = () => `
.header { display: flex; justify-content: space-between; align-items: center; gap: 6mm; margin-bottom: 4mm; }
.logo { max-height: 15mm; max-width: 26mm; object-fit: contain; }
.title { flex: 1; font-size: 1.3em; font-weight: 800; text-align: center; }
.meta { min-width: 34mm; font-size: 0.95em; }
.party { border: 1px solid #444; border-radius: 1.5mm; margin-bottom: 3mm; overflow: hidden; break-inside: avoid; }
.party-title { background: #eee; font-weight: 700; padding: 1mm 2mm; }
.party-cells { display: grid; grid-template-columns: repeat(3, 1fr); gap: 1mm 4mm; padding: 2mm; font-size: 0.92em; }
.wide { grid-column: 1 / -1; }
.sum td { background: #eee; font-weight: 600; }
th, td { padding-left: 1.5mm; padding-right: 1.5mm; }
.goods-id { font-size: 0.85em; }
.payment { margin: 2mm 0; }
.signatures { display: flex; gap: 6mm; margin-top: 8mm; break-inside: avoid; }
.signature { flex: 1; min-height: 26mm; border: 1px solid #444; border-radius: 1.5mm; padding: 2mm; }
.signature .muted { font-size: 0.9em; }
.stamp { max-height: 20mm; max-width: 30mm; object-fit: contain; opacity: 0.9; }
`;
