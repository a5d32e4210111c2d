import { QueryClient } from "@tanstack/react-query";
import { computeGs1CheckDigit } from "@/domain/catalog/barcode";
import { createScanGate } from "@/domain/catalog/scan-gate";
import { barcodeLookupCandidates, classifyCameraRead } from "@/domain/catalog/scanned-code";
import { openSaleDraft } from "@/features/sale/draft-session";
import { createSalePricing } from "@/features/sale/pricing-session";
import { findInCatalogCache } from "@/features/sale/scan/catalogue-search";
import { createSaleScanner } from "@/features/sale/scan/scanner";
import { useSellFlowStore } from "@/features/sale/store";
import type { SaleProduct } from "@/records/products/sale-catalogue";
import { type Figure, median } from "./figure";

const PRODUCTS = 10_000;
const PAGE = 200;
const BRANCH = 1;
const FRAME_MS = 1000 / 30;

const codeOf = (id: number) => {
  const digits = `626${String(id).padStart(9, "0")}`;
  return digits + computeGs1CheckDigit(digits);
};

const productOf = (id: number): SaleProduct => ({
  id,
  productId: id,
  name: `کالای شماره ${id}`,
  sku: `SKU-${id}`,
  primaryBarcode: codeOf(id),
  systemBarcode: `P${id}`,
  aliasBarcodes: [],
  imageUrl: null,
  unitBaseLabel: "عدد",
  finalPrice: 1000 * id,
  prices: [{ id, effectivePrice: 1000 * id, currencyCode: "TMN" }],
  inventory: [{ branchId: BRANCH, availableQuantity: 5, minStock: null }],
  infiniteInventory: false,
  availableQuantity: 5,
  hasStock: true,
  isLowStock: false,
});

/** Runs a sale's products step as in the app, but without a screen: each change requests prices and saves the draft. */
async function openTill() {
  // Formatting the first Persian number is slow, because it loads locale data. The app has done so before any scan.
  (0).toLocaleString("fa-IR");
  const cache = new QueryClient();
  for (let offset = 0; offset < PRODUCTS; offset += PAGE) {
    const page = Array.from({ length: PAGE }, (_, index) => productOf(offset + index + 1));
    cache.setQueryData(["pos-products", { branchId: BRANCH, offset }], page);
  }
  const nothing = () => {};
  const scanner = createSaleScanner(
    {
      branchId: BRANCH,
      hasActiveBranch: true,
      currencyCode: "TMN",
      scannerVisible: true,
      onTypedCodeAdded: nothing,
    },
    async (code) => {
      const lists = cache.getQueriesData({ queryKey: ["pos-products"] });
      const product = findInCatalogCache(lists, barcodeLookupCandidates(code), BRANCH);
      return product ? { status: "found", product, matchedBy: "barcode" } : { status: "not-found" };
    },
    {
      haptic: { selection: nothing, impact: nothing, warning: nothing, error: nothing },
      captured: nothing,
      announce: nothing,
      toast: nothing,
    },
  );
  const closeDraft = await new Promise<() => void>((resolve, reject) => {
    const close = openSaleDraft(null, { onReady: () => resolve(close), onFailed: reject });
  });
  useSellFlowStore.getState().setBranchId(BRANCH);
  const closers = [closeDraft, createSalePricing(() => new Promise(nothing)).watch(), scanner.start()];
  const close = () => {
    for (const stop of closers) stop();
    cache.clear();
    useSellFlowStore.setState(useSellFlowStore.getInitialState(), true);
  };
  return { scan: scanner.actions.handleScan, close };
}

const lines = () => useSellFlowStore.getState().items.length;
const pause = () => new Promise((resolve) => setImmediate(resolve));

/**
 * Returns the milliseconds from each accepted code to its line in the cart. For comparison, a screen with 60 Hz shows a
 * new frame every 16 ms.
 */
async function timeOfLines(count: number): Promise<number[]> {
  const { scan, close } = await openTill();
  const times: number[] = [];
  for (let line = 1; line <= count; line += 1) {
    const started = performance.now();
    const added = new Promise<void>((resolve) => {
      const stop = useSellFlowStore.subscribe(() => {
        stop();
        resolve();
      });
    });
    scan(codeOf(line * 33));
    await added;
    times.push(performance.now() - started);
  }
  close();
  return times;
}

/** Returns how many of 50 products, each shown to the camera for a fifth of a second, are missing from the cart. */
async function lostScans(): Promise<number> {
  const { scan, close } = await openTill();
  const gate = createScanGate();
  const items = 50;
  for (let frame = 0; frame * FRAME_MS < 10_000; frame += 1) {
    const at = frame * FRAME_MS;
    const read = classifyCameraRead({ data: codeOf(Math.floor(at / 200) + 1), type: "ean13" });
    const { accepted } = read ? gate.sight({ ...read, at }) : { accepted: null };
    if (accepted) scan(accepted);
    await pause();
  }
  const lost = items - lines();
  close();
  return lost;
}

export async function scanning(): Promise<Figure[]> {
  const rounds = [await timeOfLines(300), await timeOfLines(300), await timeOfLines(300)];
  return [
    {
      name: "first scan among 10,000 products",
      value: Math.max(...rounds.map(([first]) => first)),
      unit: "ms",
    },
    { name: "scan that makes the 300th line", value: median(rounds.map((times) => times[299])), unit: "ms" },
    { name: "lost of 50 scans in 10 seconds", value: await lostScans(), unit: "scans" },
  ];
}
