import { asRecord } from "@/core/errors";
import { getAuthHeaders } from "@/core/http/authorized-fetch";
import { API_URL } from "@/core/http/server-address";
import { readWholeFile } from "@/core/http/whole-file";
import type { LabelItem } from "@/domain/catalog/label-items";
import { type SavedPdf, sharePdf } from "./share-pdf";

export type LabelPrintRequest = {
  items: LabelItem[];
  /** The label preset to use. If missing or null, the server chooses one. */
  presetId?: string | null;
  shopName?: string | null;
  filename?: string;
};

export type LabelPrintResult = SavedPdf & {
  labelCount: number;
  /** What the server left out when it rendered the labels. */
  issues: unknown[];
};

/** The server renders the labels as a PDF. A phone saves it and offers to print or send it; a browser downloads it. */
export async function printProductLabels({
  items,
  presetId = null,
  shopName = null,
  filename = "product-labels.pdf",
}: LabelPrintRequest): Promise<LabelPrintResult> {
  if (items.length === 0) throw new Error("هیچ کالایی برای چاپ انتخاب نشده است.");
  // Plain `fetch`, without the timeout of other requests, because rendering a long roll of labels can take longer.
  const response = await fetch(`${API_URL}/v0/product-labels/render`, {
    method: "POST",
    headers: { ...(await getAuthHeaders()), "content-type": "application/json" },
    body: JSON.stringify({ items, presetId, shopName }),
  });
  if (!response.ok) {
    const reply = asRecord(await response.json().catch(() => null));
    throw new Error(String(reply?.message || "ساخت فایل برچسب ناموفق بود"));
  }
  const pdf = await readWholeFile(response);
  return {
    labelCount: Number(response.headers.get("x-label-count")) || 0,
    issues: readIssues(response.headers.get("x-label-issues")),
    ...(await sharePdf(pdf, filename, "چاپ برچسب کالا")),
  };
}

/** Returns an empty list if the header is missing or unreadable, so that the labels are printed all the same. */
function readIssues(header: string | null): unknown[] {
  try {
    const issues = JSON.parse(decodeURIComponent(header ?? ""));
    return Array.isArray(issues) ? issues : [];
  } catch {
    return [];
  }
}
