/*
 * Runs one shipment sheet in two modes: "ship" sets the order to SHIPPED along with the tracking
 * details, while "edit" changes only the details of an existing shipment. `openShipmentSheet`
 * stores the mode and the initial shipment and shows the sheet; on submit, the stored mode selects
 * the request.
 */
import { useState } from "react";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { useUpdateOrderStatus, useUpdateOrderTracking } from "../order-writes";
import type { ShipmentResult } from "./shipment-sheet";
import type { OpenSheet } from "./use-open-sheet";

type Target = { mode: "ship" | "edit"; shipmentId: number | null };

/** Lets staff mark parcels as shipped and edit their tracking details. */
export function useShipping(orderId: number, sheets: OpenSheet) {
  const updateStatus = useUpdateOrderStatus();
  const updateTracking = useUpdateOrderTracking();
  const [target, setTarget] = useState<Target>({ mode: "ship", shipmentId: null });

  const { submit: submitShipment, isSubmitting } = useSubmitOnce(
    async ({ shipmentId, ...tracking }: ShipmentResult) => {
      try {
        if (target.mode === "ship") {
          // A null shipment is acceptable here and goes out as undefined, whereas an edit needs a
          // shipment to apply to.
          await updateStatus.mutateAsync({
            id: orderId,
            status: "SHIPPED",
            shipmentId: shipmentId ?? undefined,
            ...tracking,
            shippedAt: new Date().toISOString(),
          });
        } else if (shipmentId === null) {
          Toast.show({ type: "error", text1: "خطا", text2: "مرسوله را انتخاب کنید" });
          // Leaves the sheet open, so that the user can choose a shipment and submit again.
          return;
        } else {
          await updateTracking.mutateAsync({ id: orderId, shipmentId, ...tracking });
        }
        haptic.success();
        sheets.close("shipment");
      } catch {
        // The sheet is closed only after success, so the user can try again from here.
        haptic.error();
      }
    },
  );

  return {
    openShipmentSheet: (mode: Target["mode"], shipmentId: number | null) => {
      haptic.impact();
      setTarget({ mode, shipmentId });
      sheets.show("shipment");
    },
    sheet: {
      ...sheets.bind("shipment"),
      mode: target.mode,
      initialShipmentId: target.shipmentId,
      isSaving: isSubmitting,
      onSubmit: (result: ShipmentResult) => void submitShipment(result),
    },
  };
}
