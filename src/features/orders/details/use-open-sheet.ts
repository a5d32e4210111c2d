import { useState } from "react";

export type OrderSheet =
  | "actions"
  | "payment"
  | "terminal"
  | "cancel"
  | "cancel-with-deposit"
  | "approve-installments"
  | "reject-installments"
  | "shipment"
  | "receipt";

export type OpenSheet = ReturnType<typeof useOpenSheet>;

/** Tracks which `OrderSheet` is open, at most one. If a sheet reports its closing late, the next one stays open. */
export function useOpenSheet() {
  const [current, setCurrent] = useState<OrderSheet | null>(null);
  const close = (sheet: OrderSheet) => setCurrent((open) => (open === sheet ? null : open));
  return {
    show: setCurrent,
    close,
    /** Returns the props that open and close this sheet. */
    bind: (sheet: OrderSheet) => ({
      isOpen: current === sheet,
      onOpenChange: (isOpen: boolean) => {
        if (!isOpen) close(sheet);
      },
    }),
  };
}
