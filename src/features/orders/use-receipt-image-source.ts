import type { ImageSource } from "expo-image";
import { useAuthorizedImage } from "./use-authorized-image";

/** The picture that a customer has sent as proof of a bank transfer. */
export function useReceiptImageSource(
  orderId?: number | null,
  receiptId?: number | null,
): ImageSource | null {
  return useAuthorizedImage(
    orderId && receiptId ? `/v0/orders/${orderId}/payment-receipts/${receiptId}/image` : null,
  );
}
