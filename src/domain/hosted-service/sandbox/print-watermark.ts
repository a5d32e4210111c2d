/**
 * Lays a slanted, half-transparent notice over an HTML page by adding one style element and one
 * block. Both are inserted by plain text search, without parsing, so whole pages and bare
 * fragments work alike.
 */
export const SANDBOX_PRINT_WATERMARK = "نسخهٔ آزمایشی، فاقد اعتبار";

const CLASS_NAME = "parmel-sandbox-watermark";

const STYLE = `<style data-sandbox-watermark>
.${CLASS_NAME} {
  position: fixed; inset: 0; z-index: 2147483647; overflow: hidden; pointer-events: none;
  display: flex; align-items: center; justify-content: center;
}
.${CLASS_NAME} span {
  transform: rotate(-30deg); white-space: nowrap;
  font-size: clamp(18px, 9vw, 72px); font-weight: 800; line-height: 1.2;
  color: rgba(180,83,9,0.24); border: 0.08em solid rgba(180,83,9,0.24);
  border-radius: 0.2em; padding: 0.15em 0.5em;
}
@media print {
  .${CLASS_NAME} { print-color-adjust: exact; -webkit-print-color-adjust: exact; }
}
</style>`;

/** Adds a watermark, so that documents printed in the sandbox cannot be mistaken for real ones. */
export function applySandboxWatermark(html: string, text: string = SANDBOX_PRINT_WATERMARK): string {
  // The class name doubles as a marker: a second call finds it and returns the page unchanged.
  if (html.includes(CLASS_NAME)) return html;
  const block = `<div class="${CLASS_NAME}" dir="rtl" aria-hidden="true"><span>${escapeHtml(text)}</span></div>`;
  return insertBlock(insertStyle(html), block);
}

function insertStyle(html: string): string {
  const headEnd = html.search(/<\/head\s*>/i);
  // Without a closing head tag the search gives -1, which becomes 0, so the style goes to the very
  // start.
  return insertAt(html, Math.max(headEnd, 0), STYLE);
}

function insertBlock(html: string, block: string): string {
  const bodyStart = /<body(?:\s[^>]*)?>/i.exec(html);
  if (bodyStart) return insertAt(html, bodyStart.index + bodyStart[0].length, block);
  const bodyEnd = html.search(/<\/body\s*>/i);
  // Reached only without an opening body tag; the block then goes before a closing one or at the
  // end.
  return insertAt(html, bodyEnd < 0 ? html.length : bodyEnd, block);
}

const insertAt = (text: string, position: number, added: string) =>
  text.slice(0, position) + added + text.slice(position);

const escapeHtml = (text: string) => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);
