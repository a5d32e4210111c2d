/*
 * Downloads an invoice as a PDF or JPEG with the user's auth headers and passes the bytes to
 * `offerFile`. The chosen key of `FORMATS` is also the last part of the request path, and its
 * entry supplies the extension, the file types and the error text.
 */
import { getUserFacingErrorMessage } from "@/core/errors";
import { getAuthHeaders } from "@/core/http/authorized-fetch";
import { API_URL } from "@/core/http/server-address";
import { readWholeFile } from "@/core/http/whole-file";
import { offerFile } from "./offer-file";

const FORMATS = {
  pdf: {
    extension: "pdf",
    mimeType: "application/pdf",
    UTI: "com.adobe.pdf",
    failedText: "ساخت PDF فاکتور ناموفق بود",
  },
  jpeg: {
    extension: "jpg",
    mimeType: "image/jpeg",
    UTI: "public.jpeg",
    failedText: "ساخت تصویر فاکتور ناموفق بود",
  },
};

export type InvoiceFileFormat = keyof typeof FORMATS;

async function fetchDocument(invoiceId: number, format: InvoiceFileFormat): Promise<Uint8Array<ArrayBuffer>> {
  const headers = await getAuthHeaders();
  const response = await fetch(`${API_URL}/v0/invoices/${invoiceId}/${format}`, { headers });
  // A JSON body counts as a failure even with status 200, so that it is not saved under the name
  // of a PDF.
  const isFile = !(response.headers.get("content-type") ?? "").includes("application/json");
  if (response.ok && isFile) return readWholeFile(response);
  // A body that is not JSON becomes null, so that a parse error does not hide the failure reported
  // below.
  const reason = await response.json().catch(() => null);
  throw new Error(getUserFacingErrorMessage(reason, FORMATS[format].failedText));
}

type InvoiceFile = { invoiceId: number; formattedNumber?: string | null; format?: InvoiceFileFormat };

/** Gets the invoice as a file and opens the phone's share sheet for it. */
export async function shareInvoiceFile({ invoiceId, formattedNumber, format = "pdf" }: InvoiceFile) {
  const { extension, mimeType, UTI } = FORMATS[format];
  const bytes = await fetchDocument(invoiceId, format);
  // A slash would act as a folder separator in the path, so each run of other characters becomes
  // one hyphen: "۱۴۰۳/۷" gives "۱۴۰۳-۷". Without a number, the id is used.
  const name = String(formattedNumber || invoiceId).replace(/[^\p{L}\p{Nd}_-]+/gu, "-");
  return offerFile(bytes, `factor-${name}.${extension}`, { mimeType, UTI, dialogTitle: "ارسال فاکتور" });
}
