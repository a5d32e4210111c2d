import { createStore } from "zustand/vanilla";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { CountedIn } from "@/domain/catalog/scan-gate";
import { isCertainlyBarcode, looksLikeTypedCode } from "@/domain/catalog/scanned-code";
import { faNumber } from "@/domain/text/fa-number";
import { isolateLtr } from "@/domain/text/persian";
import { saleSlot } from "@/features/orders/command-keys";
import type { SaleScanPulse, ScanTone } from "@/media/scan/scan-pulse";
import type { ReferenceRatesOverview } from "@/money/reference-rates";
import type { ProductLookup, SaleProduct } from "@/records/products/sale-catalogue";
import type { haptic } from "@/ui/haptic";
import type { ToastRequest } from "@/ui/toast";
import { isUnderWay } from "../command-under-way";
import { clearedSaleDetails, removalNotice } from "../removal-notice";
import { isSellableForSale, notSellableNotice, posProductToCartItem } from "../sale-product";
import { useSellFlowStore } from "../store";
import { createScanQueue, type ScanQueueOutcome } from "./scan-queue";
import type { NewScanResult, SaleScanChooser, SaleScanResult } from "./scan-result";

export type SaleScannerOptions = {
  branchId: number;
  hasActiveBranch: boolean;
  currencyCode: string;
  rates?: ReferenceRatesOverview | null;
  /** Whether the camera pane is visible. If so, it displays most results; otherwise, some of them appear as toasts. */
  scannerVisible: boolean;
  onTypedCodeAdded: (code: string) => void;
};

/** Feedback besides the result card: vibration, sound, screen-reader announcement and toast. */
export type ScanSignals = {
  haptic: Pick<typeof haptic, "selection" | "impact" | "warning" | "error">;
  captured: () => void;
  announce: (text: string) => void;
  toast: (request: ToastRequest) => void;
};

type ScannerState = {
  result: SaleScanResult | null;
  chooser: SaleScanChooser | null;
  busy: boolean;
  pulse: SaleScanPulse | null;
};

/** Stored with each code: the branch and session in which it was entered, and whether it was typed. */
type ScanContext = { branchId: number; session: number; typed: boolean };

/** The camera may read two different barcodes of one item. Within this time, they count as one scan. */
const SAME_ITEM_MS = 1500;
/**
 * How long the warning about a hand-scanned product that was not added stays visible. Meanwhile, products added by
 * typed or hand-scanned codes show no toast.
 */
const MISSING_MS = 5000;

const NOT_FOUND = "کالایی با این بارکد پیدا نشد";

const cart = () => useSellFlowStore.getState();

/**
 * Creates a scanner that adds the products of scanned or typed codes to the sale in progress. The scanner itself needs
 * neither a camera nor a screen.
 */
export function createSaleScanner(
  initialOptions: SaleScannerOptions,
  lookup: (code: string, branchId: number) => Promise<ProductLookup>,
  signals: ScanSignals,
) {
  const state = createStore<ScannerState>(() => ({ result: null, chooser: null, busy: false, pulse: null }));
  let options = initialOptions;
  let queue: ReturnType<typeof createScanQueue<ScanContext, ProductLookup>> | undefined;
  let session = 0;
  let resultCount = 0;
  let lastAddition: { variantId: number; code: string; at: number } | null = null;
  let missedAt = 0;
  /** For each code, the session in which the camera last read it, or in which it was added or had a problem since. */
  const lastReads = new Map<string, { session: number; isProblem: boolean }>();

  const show = (result: NewScanResult) => {
    resultCount += 1;
    state.setState({ result: { ...result, id: resultCount } });
  };
  const pulse = (tone: ScanTone) =>
    state.setState(({ pulse: last }) => ({ pulse: { tone, key: (last?.key ?? 0) + 1 } }));

  function take(code: string, typed: boolean) {
    const { result } = state.getState();
    // Hide the "retry" button of this code: a second lookup would add another piece.
    if (result?.kind === "failed" && result.code === code) state.setState({ result: null });
    if (options.hasActiveBranch) {
      if (!typed) lastReads.set(code, { session, isProblem: false });
      queue?.enqueue(code, { branchId: options.branchId, session, typed });
    } else if (!typed) report({ kind: "no-branch" }, "warning");
  }

  function report(result: NewScanResult, tone: "warning" | "error") {
    signals.haptic[tone]();
    pulse(tone);
    if ("code" in result) lastReads.set(result.code, { session, isProblem: true });
    if (options.scannerVisible) show(result);
    else if (result.kind === "failed")
      signals.toast({ type: "error", text1: "خطا در جستجوی کالا", text2: result.message });
  }

  /**
   * Warns only about text that is certainly a barcode. It usually comes from a hand scanner: the seller goes on to the
   * next product without looking, and the customer would not be charged for the missing one. Other text may be a search
   * term.
   */
  function reportTyped(code: string, text1: string) {
    if (!isCertainlyBarcode(code)) return;
    missedAt = Date.now();
    signals.haptic.warning();
    signals.toast({ type: "warning", text1, text2: `بارکد ${isolateLtr(code)}`, duration: MISSING_MS });
  }

  function onOutcome(outcome: ScanQueueOutcome<ProductLookup>, context?: ScanContext) {
    const typed = context?.typed ?? false;
    if (outcome.status === "resolved") return onAnswer(outcome.code, outcome.result, typed);
    if (typed) {
      if (outcome.status === "failed") reportTyped(outcome.code, "خطا در جستجوی کالا");
      return;
    }
    if (outcome.status === "full") report({ kind: "full" }, "warning");
    if (outcome.status === "failed") {
      const message = getUserFacingErrorMessage(outcome.error, "دوباره تلاش کنید");
      report({ kind: "failed", code: outcome.code, message }, "error");
    }
  }

  function onAnswer(code: string, answer: ProductLookup, typed: boolean) {
    switch (answer.status) {
      case "found":
        return add(answer.product, code, typed);
      case "ambiguous":
        signals.haptic.warning();
        return state.setState({ chooser: { code, products: answer.products } });
      case "inactive":
      case "no-price": {
        const { status: reason, productId, name } = answer;
        const text = `${name} ${reason === "inactive" ? "غیرفعال است" : "قیمت ندارد"}`;
        if (typed) reportTyped(code, text);
        else report({ kind: "unavailable", code, reason, productId, name }, "warning");
        return signals.announce(text);
      }
      case "not-found":
        if (typed) return reportTyped(code, NOT_FOUND);
        report({ kind: "not-found", code }, "warning");
        return signals.announce(NOT_FOUND);
    }
  }

  function add(product: SaleProduct, code: string, typed: boolean) {
    const { currencyCode, rates = null, scannerVisible } = options;
    const { branchId, draftBusinessId, terminalWorkflowId, items, addItem } = cart();
    // During a card-terminal checkout, or while the sale is being recorded, add nothing and play no success sound.
    const isTaken = terminalWorkflowId !== null || isUnderWay(saleSlot(draftBusinessId));
    if (branchId !== options.branchId || isTaken) return;
    const now = Date.now();
    const isSameItem =
      lastAddition?.variantId === product.id &&
      lastAddition.code !== code &&
      now - lastAddition.at < SAME_ITEM_MS;
    if (isSameItem && !typed) return;
    if (!isSellableForSale(product, currencyCode, rates)) {
      lastReads.set(code, { session, isProblem: true });
      pulse("error");
      signals.toast({ type: "error", text1: "قابل فروش نیست", text2: notSellableNotice(product) });
      return;
    }

    const line = items.find(({ variantId }) => variantId === product.id);
    addItem(posProductToCartItem(product, currencyCode, rates));
    // Also for typed codes: after a failed lookup, the product may still be in front of the camera.
    lastReads.set(code, { session, isProblem: false });
    lastAddition = { variantId: product.id, code, at: now };
    signals.captured();
    pulse("success");
    const count = (line?.quantity ?? 0) + 1;
    signals.announce(`${product.name} اضافه شد، تعداد ${faNumber(count)}`);
    if (typed) options.onTypedCodeAdded(code);
    const outOfStock = !product.infiniteInventory && !product.hasStock;
    if (scannerVisible)
      return show({
        kind: "added",
        code,
        variantId: product.id,
        name: product.name,
        imageUrl: product.imageUrl,
        unitLabel: product.unitBaseLabel,
        createdLine: !line,
        outOfStock,
      });
    if (typed && now - missedAt < MISSING_MS) return;
    if (outOfStock)
      signals.toast({ type: "info", text1: "به سبد اضافه شد، اما ناموجود است", text2: product.name });
    else signals.toast({ type: "success", text1: "به سبد اضافه شد", text2: product.name });
  }

  return {
    state,

    /** Accepts codes until the returned function is called. */
    start(): () => void {
      const started = createScanQueue<ScanContext, ProductLookup>({
        lookup: (code, context) => lookup(code, context.branchId),
        isCurrent: (context) =>
          context.session === session &&
          context.branchId === options.branchId &&
          context.branchId === cart().branchId,
        onOutcome,
        onActiveChange: (code) => state.setState({ busy: code !== null }),
      });
      queue = started;
      return () => {
        started.dispose();
        queue = undefined;
      };
    },

    /** Updates the options. A branch switch clears the result, which is valid only in the branch where it was found. */
    update(next: SaleScannerOptions): void {
      const isOtherBranch = next.branchId !== options.branchId;
      options = next;
      if (isOtherBranch) state.setState({ result: null, chooser: null });
    },

    actions: {
      /** Looks up a code that the camera has read. */
      handleScan: (code: string): void => take(code, false),

      /** Looks up typed text that has the form of a product code. Returns false for any other text. */
      submitTypedCode(text: string): boolean {
        if (!looksLikeTypedCode(text)) return false;
        take(text, true);
        return true;
      },

      /** Looks up the code of a failed result again. */
      retry(): void {
        const { result } = state.getState();
        if (result?.kind !== "failed") return;
        signals.haptic.impact();
        take(result.code, false);
      },

      /** Undoes the addition that the result card shows. */
      undoLast(): void {
        const { result } = state.getState();
        if (result?.kind !== "added") return;
        state.setState({ result: null });
        lastAddition = null;
        const { items, removeItem, setQuantity } = cart();
        const line = items.find(({ variantId }) => variantId === result.variantId);
        if (!line) return;
        signals.haptic.selection();
        if (line.quantity > 1) setQuantity(line.variantId, line.quantity - 1);
        else {
          const removed = removeItem(line.variantId);
          if (removed && clearedSaleDetails(removed)) signals.toast(removalNotice(removed));
        }
        signals.announce(`اسکن ${result.name} برگردانده شد`);
      },

      dismissResult(): void {
        signals.haptic.selection();
        state.setState({ result: null });
      },

      closeChooser: (): void => state.setState({ chooser: null }),

      choose(product: SaleProduct): void {
        const { chooser } = state.getState();
        state.setState({ chooser: null });
        if (!chooser) return;
        signals.haptic.selection();
        add(product, chooser.code, false);
      },

      /** Starts a new session. Codes entered earlier are dropped, even if they are being looked up. */
      reset(): void {
        session += 1;
        queue?.cancel();
        lastAddition = null;
        state.setState({ result: null, chooser: null });
      },

      /**
       * In which sale a code that the camera has read was added or is being looked up. Null after a problem in this
       * sale: the code is then scanned again after a pause, for example after the missing product was created.
       */
      countedIn(code: string): CountedIn {
        const last = lastReads.get(code);
        if (!last) return null;
        if (last.session !== session) return "an earlier sale";
        return last.isProblem ? null : "this sale";
      },
    },
  };
}
