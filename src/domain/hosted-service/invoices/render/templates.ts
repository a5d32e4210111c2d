/*
 * Registers the invoice templates and answers which page sizes each one supports. The renderer
 * first validates an id, then looks up the template, checks the wanted size against it and falls
 * back to its default size. After that it calls the template's two builders with the same context.
 */
import {
  INVOICE_TEMPLATE_IDS,
  type InvoicePageSizeId,
  type InvoiceTemplateId,
} from "@/domain/invoices/page-sizes";
import type { InvoiceRenderContext } from "./context";
import { buildInformalBody, buildInformalCss } from "./informal";
import { buildOfficialBody, buildOfficialCss } from "./official";
import { buildThermalBody, buildThermalCss } from "./thermal";

export interface InvoiceTemplate {
  id: InvoiceTemplateId;
  title: string;
  description: string;
  /** The first one is the default. */
  supportedPageSizes: readonly [InvoicePageSizeId, ...InvoicePageSizeId[]];
  /**
   * Must return HTML that is already escaped, since the page inserts it as it is. The same goes
   * for the CSS.
   */
  buildBody: (context: InvoiceRenderContext) => string;
  buildCss: (context: InvoiceRenderContext) => string;
}

/**
 * The `Record` type makes the compiler demand an entry for every template id. Each key must equal
 * the `id` inside it, because the renderer passes that id on to the page size checks.
 */
export const INVOICE_TEMPLATES: Readonly<Record<InvoiceTemplateId, InvoiceTemplate>> = {
  informal: {
    id: "informal",
    title: "فاکتور غیر رسمی",
    description: "فاکتور ساده با اطلاعات خلاصه از فروشنده و خریدار",
    supportedPageSizes: ["A4", "A5"],
    buildBody: buildInformalBody,
    buildCss: buildInformalCss,
  },
  official: {
    id: "official",
    title: "فاکتور رسمی",
    description: "صورتحساب رسمی مطابق ماده ۱۶۹ با اطلاعات کامل طرفین، شناسه کالا و ارزش افزوده",
    supportedPageSizes: ["A4", "A5"],
    buildBody: buildOfficialBody,
    buildCss: buildOfficialCss,
  },
  thermal: {
    id: "thermal",
    title: "فاکتور سریع (فیش پرینتر)",
    description: "فیش باریک مخصوص پرینترهای حرارتی",
    supportedPageSizes: ["THERMAL_80", "THERMAL_58"],
    buildBody: buildThermalBody,
    buildCss: buildThermalCss,
  },
};

/**
 * Compares with the list of ids instead of looking for a key in the object, where inherited names
 * such as "toString" would also be found.
 */
export const isInvoiceTemplateId = (value: unknown): value is InvoiceTemplateId =>
  INVOICE_TEMPLATE_IDS.some((id) => id === value);

export const isPageSizeSupported = (template: InvoiceTemplateId, pageSize: InvoicePageSizeId) =>
  INVOICE_TEMPLATES[template].supportedPageSizes.includes(pageSize);

/**
 * The tuple type guarantees at least one size, so this is never undefined.
 */
export const defaultPageSizeFor = (template: InvoiceTemplateId) =>
  INVOICE_TEMPLATES[template].supportedPageSizes[0];
