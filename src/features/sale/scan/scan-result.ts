import type { SaleProduct } from "@/records/products/sale-catalogue";

export type NewScanResult =
  | {
      kind: "added";
      code: string;
      variantId: number;
      name: string;
      imageUrl: string | null;
      unitLabel: string;
      /** False when the scan increased the quantity of an existing line. */
      createdLine: boolean;
      outOfStock: boolean;
    }
  | { kind: "not-found"; code: string }
  | { kind: "unavailable"; code: string; reason: "inactive" | "no-price"; productId: number; name: string }
  | { kind: "failed"; code: string; message: string }
  | { kind: "full" }
  | { kind: "no-branch" };

/** Each result gets a new id, even if it is otherwise the same as the previous one. */
export type SaleScanResult = NewScanResult & { id: number };

/** The products to choose from when several have the scanned code. */
export type SaleScanChooser = { code: string; products: SaleProduct[] };
