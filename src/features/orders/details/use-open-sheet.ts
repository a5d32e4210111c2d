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

/** The one sheet or question over the order. A late word that it has closed does not close the next. */
export function useOpenSheet() {
  const [current, setCurrent] = useState<OrderSheet | null>(null);
  const close = (sheet: OrderSheet) => setCurrent((open) => (open === sheet ? null : open));
  return {
    show: setCurrent,
    close,
    /** How a sheet takes part. */
    bind: (sheet: OrderSheet) => ({
      isOpen: current === sheet,
      onOpenChange: (isOpen: boolean) => {
        if (!isOpen) close(sheet);
      },
    }),
  };
}
