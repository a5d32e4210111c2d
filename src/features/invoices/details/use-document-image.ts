import { useEffect, useState } from "react";
import { haptic } from "@/ui/haptic";
import { getInvoiceImageSource, type InvoiceImageSource } from "../sending/invoice-image-source";

const TIME_LIMIT_MS = 30_000;

/**
 * Returns the source of the invoice's image, which the service renders, and the loading status. The component that
 * shows the image has to call `loaded` or `failed`. After an error or timeout, the user has to retry.
 */
export function useDocumentImage(invoiceId: number, updatedAt: string) {
  const [source, setSource] = useState<InvoiceImageSource | null>(null);
  const [status, setStatus] = useState<"loading" | "error" | "ready">("loading");
  const [retries, setRetries] = useState(0);

  useEffect(() => {
    let isLatest = true;
    getInvoiceImageSource(invoiceId, `${updatedAt}-${retries}`)
      .catch(() => null)
      .then((found) => {
        if (!isLatest) return;
        if (found) setSource(found);
        else setStatus("error");
      });
    return () => {
      isLatest = false;
    };
  }, [invoiceId, updatedAt, retries]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each retry gets the full time limit
  useEffect(() => {
    if (status !== "loading") return;
    const timer = setTimeout(() => setStatus("error"), TIME_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [status, retries]);

  return {
    source,
    status,
    loaded: () => setStatus("ready"),
    failed: () => setStatus("error"),
    retry: () => {
      haptic.impact();
      setSource(null);
      setStatus("loading");
      setRetries(retries + 1);
    },
  };
}
