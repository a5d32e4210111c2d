import { getAuthHeaders } from "@/core/http/authorized-fetch";
import { API_URL } from "@/core/http/server-address";

export type InvoiceImageSource = { uri: string; headers: Record<string, string> };

/** Returns the source of an invoice's image, or null if signed out. A new `version` bypasses the cached image. */
export async function getInvoiceImageSource(
  invoiceId: number,
  version?: string,
): Promise<InvoiceImageSource | null> {
  const headers = await getAuthHeaders();
  if (!headers.Authorization) return null;
  const tag = version ? `?v=${encodeURIComponent(version)}` : "";
  return { uri: `${API_URL}/v0/invoices/${invoiceId}/jpeg${tag}`, headers };
}
