/*
 * Prints labels for products: it gathers the currency and barcode settings, builds the label items
 * from them and has the server render these as a PDF. `isPrinting` is true from the call until it
 * succeeds or fails.
 */
import { useState } from "react";
import { buildLabelItems } from "@/domain/catalog/label-items";
import type { ProductRecord } from "@/domain/catalog/product-record";
import { useCurrencySettings, useKnownCurrencySettings } from "@/money/currency-settings";
import { useBarcodeSettings } from "./barcode-settings";
import { printProductLabels } from "./print-labels";

type PrintOptions = { copies?: number; shopName?: string | null };

export function useProductLabelPrint() {
  const [isPrinting, setIsPrinting] = useState(false);
  const { settings: knownCurrency } = useKnownCurrencySettings();
  const { refetch: awaitCurrency } = useCurrencySettings();
  const { data: barcodeSettings } = useBarcodeSettings();

  async function printProducts(
    products: Pick<ProductRecord, "name" | "variants">[],
    options: PrintOptions = {},
  ) {
    setIsPrinting(true);
    try {
      // With `cancelRefetch: false`, a fetch already under way is awaited and not restarted. If
      // there is still no data, the label currency falls back to "IRR".
      const currency = knownCurrency ?? (await awaitCurrency({ cancelRefetch: false })).data;
      const { items, issues: buildIssues } = buildLabelItems(products, {
        currencyCode: currency?.businessCurrencyCode ?? "IRR",
        symbology: barcodeSettings?.symbology ?? "ean13",
        copies: options.copies,
      });
      if (items.length === 0) {
        throw new Error(buildIssues[0]?.message ?? "هیچ کالای قابل چاپی پیدا نشد.");
      }
      // `buildIssues` come from building the items here, `issues` from the server's rendering.
      return { ...(await printProductLabels({ items, shopName: options.shopName })), buildIssues };
    } finally {
      setIsPrinting(false);
    }
  }

  return { printProducts, isPrinting };
}
