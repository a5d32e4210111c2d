import { useRouter } from "expo-router";
import { SaleScanPane } from "@/media/scan/sale-scan-pane";
import { SaleScanResultCard } from "../scan/sale-scan-result-card";
import type { useSaleScanner } from "../scan/use-sale-scanner";
import { useSellFlowStore } from "../store";

type ScannerBandProps = {
  scanner: ReturnType<typeof useSaleScanner>;
  paused: boolean;
  onClose: () => void;
  onIncrement: (variantId: number) => void;
  onDecrement: (variantId: number) => void;
  onSearchCode: (code: string) => void;
};

/** The camera preview, with the result of the last scan displayed over it. */
export function ScannerBand({ scanner, paused, onClose, onSearchCode, ...stepper }: ScannerBandProps) {
  const router = useRouter();
  const { result } = scanner;
  const quantity = useSellFlowStore(({ items }) =>
    result?.kind === "added" ? items.find((line) => line.variantId === result.variantId)?.quantity : 0,
  );
  return (
    <SaleScanPane
      paused={paused || scanner.chooser !== null}
      onScanned={scanner.handleScan}
      onClose={onClose}
      busy={scanner.busy}
      pulse={scanner.pulse}
      countedIn={scanner.countedIn}
      overlay={
        result ? (
          <SaleScanResultCard
            {...stepper}
            result={result}
            quantity={quantity ?? 0}
            onUndo={scanner.undoLast}
            onDismiss={scanner.dismissResult}
            onRetry={scanner.retry}
            // These three actions deal with the reported problem, so they also dismiss the result.
            onCreateProduct={(barcode) => {
              scanner.dismissResult();
              router.push({ pathname: "/product", params: { barcode } });
            }}
            onOpenProduct={(productId) => {
              scanner.dismissResult();
              router.push(`/product/${productId}`);
            }}
            onSearchCode={(code) => {
              scanner.dismissResult();
              onSearchCode(code);
            }}
          />
        ) : undefined
      }
    />
  );
}
