import type { SaleProduct } from "@/records/products/sale-catalogue";

type Unidentified =
  | {
      kind: "added";
      code: string;
      variantId: number;
      name: string;
      imageUrl: string | null;
      unitLabel: string;
      /** False when the scan raised the quantity of a line that was there. */
      createdLine: boolean;
      outOfStock: boolean;
    }
  | { kind: "not-found"; code: string }
  | { kind: "unavailable"; code: string; reason: "inactive" | "no-price"; productId: number; name: string }
  | { kind: "failed"; code: string; message: string }
  | { kind: "full" }
  | { kind: "no-branch" };

/** What became of a scan. The same outcome met again is a new result with a new id. */
export type SaleScanResult = Unidentified & { id: number };
export type NewScanResult = Unidentified;

/** Several products carry the code. */
export type SaleScanChooser = { code: string; products: SaleProduct[] };
