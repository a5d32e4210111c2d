/*
 * Turns an invoice snapshot into a complete, self-contained HTML page. It first settles on a
 * template and a page size that fit together, then hands both to the template in a context, and
 * finally wraps the template's body and CSS in the shared document. The body and CSS are inserted
 * as finished markup, so whatever builds them has to do its own escaping; other strings are
 * escaped here.
 */
import {
  INVOICE_PAGE_SIZES,
  type InvoicePageSizeId,
  type InvoiceTemplateId,
} from "@/domain/invoices/page-sizes";
import type { InvoiceSnapshot } from "../snapshot";
import type { InvoiceAssets } from "./context";
import { shownRevision } from "./fragments";
import { html, Markup } from "./markup";
import { baseCss, pageRule, screenCss } from "./page-style";
import { defaultPageSizeFor, INVOICE_TEMPLATES, isInvoiceTemplateId, isPageSizeSupported } from "./templates";

/**
 * A template or page size given here overrides the invoice's own; null or a missing value leaves
 * the invoice's choice in place.
 */
export interface InvoiceHtmlOptions {
  template?: InvoiceTemplateId | null;
  pageSize?: InvoicePageSizeId | null;
  assets?: InvoiceAssets;
  /** "public" for a customer's browser, otherwise for printing. */
  mode?: "print" | "public";
  /**
   * Used only in public mode; without it the page has no download bar.
   */
  publicPdfUrl?: string | null;
  /** CSS that loads the font. `fontCss` and `fontFamily` are not escaped, so they must never come from a user. */
  fontCss: string;
  fontFamily: string;
}

const PRODUCT_DOMAIN = "parmel.app";

/** The app's logo: a shop's awning over the bowl of the letter "پ". */
const LOGO_MARK = html`<svg class="mark" viewBox="0 0 640 640" fill="currentColor" aria-hidden="true"><path d="M170 76h300q40 0 58 42l62 130a69 69 0 0 1-139 10 69 69 0 0 1-131 0 69 69 0 0 1-131 0 69 69 0 0 1-139-10l62-130q18-42 58-42z"/><path d="M126 380a194 194 0 0 0 388 0" fill="none" stroke="currentColor" stroke-width="84" stroke-linecap="round"/></svg>`;

/** Returns a complete HTML document, for printing or for a customer's browser. */
export function buildInvoiceHtml(invoice: InvoiceSnapshot, options: InvoiceHtmlOptions): string {
  const wanted = options.template || invoice.template;
  // An unknown id falls back to the informal template instead of failing.
  const template = INVOICE_TEMPLATES[isInvoiceTemplateId(wanted) ? wanted : "informal"];
  const wantedSize = options.pageSize || invoice.pageSize;
  // Checked against the template finally chosen, not the one asked for. An A4 invoice rendered as
  // "thermal" therefore ends up on THERMAL_80, that template's first size.
  const pageSizeId = isPageSizeSupported(template.id, wantedSize)
    ? wantedSize
    : defaultPageSizeFor(template.id);
  const pageSize = INVOICE_PAGE_SIZES[pageSizeId];
  // A copy that carries the resolved values, so templates see what is really rendered and the
  // caller's invoice stays unchanged.
  const snapshot = { ...invoice, template: template.id, pageSize: pageSizeId };
  const context = { snapshot, pageSize, assets: options.assets ?? {} };
  const isPublic = options.mode === "public";

  // Order matters: the template's rules come last, so they win over shared rules of equal
  // specificity.
  const css = [
    options.fontCss,
    baseCss(pageSize, options.fontFamily),
    pageRule(pageSize),
    isPublic ? screenCss(pageSize) : "",
    template.buildCss(context),
  ].join("\n");

  return html`<!DOCTYPE html>
<html dir="rtl" lang="fa">
<head>
<meta charset="UTF-8">
${isPublic && html`<meta name="viewport" content="width=device-width, initial-scale=1">`}
<title>${pageTitle(snapshot)}</title>
<style>${new Markup(css)}</style>
</head>
<body>
${overlay(snapshot)}
<div class="page">
${new Markup(template.buildBody(context))}
<footer class="watermark">${LOGO_MARK}<span>ساخته شده با پارمل — ${PRODUCT_DOMAIN}</span></footer>
</div>
${isPublic && options.publicPdfUrl && html`<div class="download"><a href="${options.publicPdfUrl}">دانلود PDF</a></div>`}
</body>
</html>`.text;
}

/**
 * Returns plain text, which is escaped when it goes into the title element. An invoice without a
 * number gets the bare word for invoice, with no revision.
 */
function pageTitle(snapshot: InvoiceSnapshot): string {
  if (!snapshot.formattedNumber) return "فاکتور";
  const revision = shownRevision(snapshot);
  return `فاکتور ${snapshot.formattedNumber}${revision ? ` (اصلاحیهٔ ${revision})` : ""}`;
}

function overlay({ replaced, status }: InvoiceSnapshot): Markup | undefined {
  // `replaced` is tested first, so a replaced invoice that is also cancelled shows only the word
  // for replaced.
  const word = replaced ? "جایگزین‌شده" : status === "CANCELLED" && "باطل شده";
  return word ? html`<div class="overlay"><span>${word}</span></div>` : undefined;
}
