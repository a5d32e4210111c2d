import type { InvoicePageSize } from "@/domain/invoices/page-sizes";

// CSS that all templates share. A template's own CSS comes after it and can override it.

const NARROW_ROLL_MM = 70;

export function baseFontSize({ id, kind, widthMm }: InvoicePageSize): number {
  if (kind === "roll") return widthMm < NARROW_ROLL_MM ? 10 : 11;
  return id === "A5" ? 11 : 12;
}

export const baseCss = (pageSize: InvoicePageSize, fontFamily: string) => `
*, *::before, *::after { box-sizing: border-box; }
html, body { margin: 0; padding: 0; }
body {
  font-family: "${fontFamily}", sans-serif; font-size: ${baseFontSize(pageSize)}px; line-height: 1.7; color: #111;
  -webkit-print-color-adjust: exact; print-color-adjust: exact;
}
.page { direction: rtl; text-align: right; overflow-wrap: break-word; }
table { width: 100%; border-collapse: collapse; margin-top: 1mm; }
th, td { border: 1px solid #999; padding: 1.2mm 2mm; vertical-align: top; }
th { background: #eee; font-weight: 700; white-space: nowrap; text-align: center; }
tr { break-inside: avoid; }
.center { text-align: center; }
.money { text-align: center; white-space: nowrap; font-variant-numeric: tabular-nums; }
.name { min-width: 30mm; overflow-wrap: anywhere; }
.muted { color: #666; }
.row { display: flex; justify-content: space-between; gap: 3mm; }
.figure { font-variant-numeric: tabular-nums; }
.grand { font-weight: 700; border-top: 1px solid #222; }
.line-note { font-size: 0.85em; color: #666; margin-top: 0.5mm; }
.words { margin-top: 2mm; }
.rate { margin-top: 1mm; font-size: 0.92em; }
.notes, .accounts { margin-top: 3mm; }
.section-title { font-weight: 700; margin-bottom: 1mm; break-after: avoid; }
.account { margin-top: 1mm; break-inside: avoid; }
.codes { font-size: 0.9em; }
.revision { font-size: 0.75em; font-weight: 400; color: #666; white-space: nowrap; }
.watermark {
  display: flex; justify-content: center; align-items: baseline; gap: 1.5mm;
  margin-top: 5mm; padding-top: 2mm; border-top: 1px solid #ddd; font-size: 0.8em; color: #aaa;
  break-before: avoid; break-inside: avoid;
}
.mark { width: 1.1em; height: 1.1em; position: relative; top: 0.2em; }
.overlay {
  position: fixed; inset: 0; z-index: 10; pointer-events: none;
  display: flex; align-items: center; justify-content: center;
}
.overlay span {
  font-size: min(5em, 16vw); font-weight: 900; line-height: 1.4; white-space: nowrap; padding: 0 0.3em;
  color: rgba(200, 30, 30, 0.18); border: 0.08em solid rgba(200, 30, 30, 0.18); border-radius: 0.15em;
  transform: rotate(-18deg);
}
`;

/**
 * Browsers do not support `auto` as a page height and use the printer's paper size instead. The `max-width` keeps a
 * receipt at its own width, even on wider paper.
 */
export const pageRule = ({ kind, widthMm, heightMm, marginMm }: InvoicePageSize) =>
  kind === "sheet"
    ? `@page { size: ${widthMm}mm ${heightMm}mm; margin: ${marginMm}mm; }`
    : `@page { size: ${widthMm}mm auto; margin: ${marginMm}mm; }
.page { max-width: ${widthMm - 2 * marginMm}mm; }`;

/**
 * Styles for viewing the page in a browser. Printing from the browser ignores them and hides the download bar. On a
 * phone the sheet keeps its layout and scrolls sideways.
 */
export const screenCss = ({ widthMm, marginMm }: InvoicePageSize) => `
@media screen {
  body { background: #eee; }
  .page {
    width: ${widthMm}mm; max-width: calc(100vw - 16px); margin: 16px auto 84px; padding: ${marginMm}mm; overflow-x: auto;
    background: #fff; border-radius: 4px; box-shadow: 0 2px 12px rgba(0, 0, 0, 0.12);
    display: grid; grid-template-columns: minmax(${widthMm - 2 * marginMm}mm, 1fr);
  }
  .download {
    position: fixed; inset: auto 0 0; z-index: 20; padding: 12px 16px; text-align: center;
    background: #fff; border-top: 1px solid #ddd;
  }
  .download a {
    display: inline-block; padding: 10px 28px; border-radius: 8px;
    background: #000; color: #fff; font-weight: 700; text-decoration: none;
  }
}
@media print { .download { display: none; } }
`;
