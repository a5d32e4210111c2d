/*
 * Renders an invoice as text in two formats, an SVG page and a small PDF, without any drawing
 * library. The SVG is laid out from top to bottom at fixed heights, and only the item rows move
 * the closing line and the total down. The PDF is assembled object by object, because its closing
 * table must state where each object starts.
 */
import { formatJalaliDay, tehranDayOf } from "@/domain/dates/jalali";
import { buyerDisplayName } from "@/domain/invoices/buyer";
import { escapeHtml, formatMoneyFa, formatQuantityFa } from "@/domain/invoices/format";
import { INVOICE_KIND_LABELS, INVOICE_STATUS_LABELS } from "@/domain/invoices/labels";
import type { InvoiceRecord } from "@/domain/invoices/records";

/**
 * The sides have the A4 ratio, as 1188 / 840 is about 1.414.
 */
const [WIDTH, HEIGHT, EDGE, ROW] = [840, 1188, 60, 74];

/** An invoice as a picture of an A4 page. */
export function drawInvoice(invoice: InvoiceRecord, shopName: string, currency: string): string {
  // In right-to-left text the start is on the right, so the default x pins content to the right
  // edge. Escaping keeps characters such as < in names from breaking the markup.
  const text = (content: string, y: number, size = 22, rest = `x="${WIDTH - EDGE}"`) =>
    `<text ${rest} y="${y}" font-size="${size}" direction="rtl">${escapeHtml(content)}</text>`;
  // The end of right-to-left text is its left side, so amounts line up at the left edge.
  const amount = (value: number, y: number, size = 22) =>
    text(formatMoneyFa(value), y, size, `x="${EDGE}" text-anchor="end"`);
  const line = (y: number) => `<path d="M${EDGE} ${y}H${WIDTH - EDGE}" stroke="#ccc" stroke-width="2"/>`;
  const kind = INVOICE_KIND_LABELS[invoice.kind];
  // A draft has no number yet and shows the draft label instead.
  const number = invoice.formattedNumber ?? INVOICE_STATUS_LABELS.DRAFT;
  const day = invoice.issueDate ? formatJalaliDay(tehranDayOf(invoice.issueDate)) : "";
  const rows = invoice.items.map((item, index) => {
    // The third item has index 2, so its name is at 493 and its amount at 525.
    const y = 345 + index * ROW;
    const name = text(`${item.name} × ${formatQuantityFa(item.quantity)}`, y);
    return name + amount(item.quantity * item.unitPrice, y + 32);
  });
  const end = 350 + rows.length * ROW;
  // SVG paints in document order, so the cancelled stamp comes last to lie over the rows.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}" viewBox="0 0 ${WIDTH} ${HEIGHT}" font-family="Vazirmatn, Tahoma, sans-serif" fill="#222">
<rect width="100%" height="100%" fill="#fff"/>
${text(shopName, 110, 38)}${text(`${kind} ${number}`, 170, 26)}
${text(`خریدار: ${buyerDisplayName(invoice) ?? "مشتری متفرقه"}`, 230)}${text(day, 270)}
${line(300)}${rows.join("\n")}${line(end)}
${text(`مبلغ قابل پرداخت (${currency})`, end + 50, 26)}${amount(invoice.total ?? 0, end + 50, 30)}
${invoice.status === "CANCELLED" ? text(INVOICE_STATUS_LABELS.CANCELLED, 800, 90, `x="${WIDTH / 2}" text-anchor="middle" fill="#c70a24" opacity="0.5"`) : ""}
</svg>`;
}

/** Returns a minimal PDF file that viewers can open, with only the invoice's id and total. */
export function printInvoice({ id, total }: InvoiceRecord): string {
  const drawing = `BT /F1 24 Tf 60 760 Td (Invoice ${id}: ${total}) Tj ET`;
  // The position in this list is the object's number: "2 0 R" refers to the second entry.
  // Reordering entries breaks these references.
  const objects = [
    "<</Type/Catalog/Pages 2 0 R>>",
    "<</Type/Pages/Kids[3 0 R]/Count 1>>",
    "<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>",
    `<</Length ${drawing.length}>>stream\n${drawing}\nendstream`,
    "<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>",
  ];
  let file = "%PDF-1.4\n";
  const places = objects.map((object, index) => {
    // The offset is read before the object is appended. The header has 9 characters, so the first
    // object starts at 0000000009. Characters equal bytes here because the content is plain ASCII.
    const place = file.length;
    file += `${index + 1} 0 obj${object}endobj\n`;
    return `${String(place).padStart(10, "0")} 00000 n \n`;
  });
  // Counts the five objects plus the free entry 0 that opens the table.
  const size = objects.length + 1;
  return `${file}xref\n0 ${size}\n0000000000 65535 f \n${places.join("")}trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`;
}
