/*
 * Serves the barcode settings and turns a list of label items into a PDF written by hand as text.
 * Items without a barcode are left out and reported in a header, while labelPdf receives one entry
 * for each page to print.
 */
import { DEFAULT_BARCODE_SETTINGS } from "@/domain/catalog/barcode";
import { can, type Feature } from "../context";
import { bodyOf, invalid, ok } from "../reply";

interface LabelItem {
  variantId: number;
  barcode: { value: string } | null;
  finalPrice: number;
  copies: number;
}

export const labels: Feature = (app) => {
  app.get("/v0/settings/barcode", (c) => ok(c, DEFAULT_BARCODE_SETTINGS));

  app.post("/v0/product-labels/render", can("products.labels"), async (c) => {
    const { items } = await bodyOf(c);
    const wanted = Array.isArray(items) ? (items as LabelItem[]) : [];
    const printable = wanted.filter((item) => item.barcode);
    const issues = wanted
      .filter((item) => !item.barcode)
      .map(({ variantId }) => ({
        code: "NO_BARCODE",
        variantId,
        message: "این کالا بارکد ندارد و چاپ نمی‌شود.",
      }));
    if (printable.length === 0) return invalid(c, "هیچ برچسبی برای چاپ نیست");
    // An item with copies set to 3 adds three equal pages, so x-label-count counts labels, not
    // items.
    const pages = printable.flatMap((item) =>
      Array.from({ length: item.copies }, () => [item.barcode?.value ?? "", String(item.finalPrice)]),
    );
    // The messages are Persian, which a header value cannot carry, hence the percent-encoding.
    // Browser scripts on another origin can read these two headers only because they are exposed.
    return c.body(labelPdf(pages), 200, {
      "content-type": "application/pdf",
      "x-label-count": String(pages.length),
      "x-label-issues": encodeURIComponent(JSON.stringify(issues)),
      "access-control-expose-headers": "x-label-count, x-label-issues",
    });
  });
};

/** One small page for each label, with the code and the price as text: enough to see that printing works. */
function labelPdf(labels: string[][]): string {
  // Objects 1 to 3 are the catalogue, the page list and the font. Each label then takes two
  // numbers, the page and its content: 4 and 5, then 6 and 7.
  const pageIds = labels.map((_, index) => 4 + index * 2);
  const objects = [
    "<< /Type /Catalog /Pages 2 0 R >>",
    `<< /Type /Pages /Count ${labels.length} /Kids [${pageIds.map((id) => `${id} 0 R`).join(" ")}] >>`,
    "<< /Type /Font /Subtype /Type1 /BaseFont /Courier >>",
    ...labels.flatMap((lines, index) => {
      // Removes parentheses and backslashes, which would break a PDF string. What is left is
      // ASCII, so string lengths equal byte counts, as the stream length and the offsets require.
      const texts = lines.map((line) => `(${line.replace(/[^\w .-]/g, "")}) Tj 0 -16 Td`).join(" ");
      const stream = `BT /F1 11 Tf 12 40 Td ${texts} ET`;
      return [
        `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 142 71] /Resources << /Font << /F1 3 0 R >> >> /Contents ${pageIds[index] + 1} 0 R >>`,
        `<< /Length ${stream.length} >>\nstream\n${stream}\nendstream`,
      ];
    }),
  ];
  let file = "%PDF-1.4\n";
  const offsets = objects.map((object, index) => {
    // Taken before the object is appended, as the table must point to its first byte.
    const offset = file.length;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return String(offset).padStart(10, "0");
  });
  // Each entry must be exactly 20 bytes, so the space before the line break matters.
  const table = ["0000000000 65535 f ", ...offsets.map((offset) => `${offset} 00000 n `)].join("\n");
  // Includes the free entry 0: two labels make 7 objects and a size of 8.
  const size = objects.length + 1;
  return `${file}xref\n0 ${size}\n${table}\ntrailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`;
}
