/*
 * Decides whether the picture may be added to a product and offers two ways to do it. With a
 * `sourceProductId` in the route, `press` hands the picture to `give`; without one it opens the
 * sheet, whose `onPick` attaches the asset through the server mutation. The returned `sheet`
 * object holds the props that the pick sheet needs.
 */
import { useLocalSearchParams } from "expo-router";
import { useRef, useState } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { StudioRun } from "@/domain/studio/run";
import { Toast } from "@/ui/toast";
import { useGiveToProduct } from "../../editor/use-give-to-product";
import { useAttachStudioOutputToProduct } from "../../runs/actions";

const FOR_PRODUCTS = ["REMOVE_BG", "PRODUCT_STAGING", "VIRTUAL_MODEL"];

type Result = { run: StudioRun | null; assetId: string | null; imageUrl: string | null };

/**
 * State and actions for adding a finished picture to the product whose form opened the studio, or else to a product
 * that the user chooses.
 */
export function useAttachResult({ run, assetId, imageUrl }: Result) {
  // A blank parameter trims to an empty string, which counts as no source product below.
  const sourceProductId = useLocalSearchParams<{ sourceProductId?: string }>().sourceProductId?.trim();
  const { unknown, canAny } = usePermissions();
  // Hooks must run on every render, so this gets "" when there is no source product. `press`
  // returns before using `give` in that case.
  const give = useGiveToProduct(sourceProductId ?? "");
  const attach = useAttachStudioOutputToProduct();
  const [isChoosing, setIsChoosing] = useState(false);
  const [busyProductId, setBusyProductId] = useState<number | null>(null);
  const isBusy = useRef(false);

  const isForProducts = assetId !== null && FOR_PRODUCTS.includes(run?.operationType ?? "");
  // Coming from a product's form is enough by itself; the permissions count only without a source
  // product.
  const mayAttach = Boolean(sourceProductId) || unknown || canAny(["products.content", "products.edit"]);

  return {
    isOffered: isForProducts && mayAttach,
    press() {
      if (!sourceProductId) return setIsChoosing(true);
      if (!assetId || !imageUrl) return;
      give({ id: assetId, url: imageUrl }, run?.operationType === "VIRTUAL_MODEL" ? "OTHER" : "PRODUCT");
    },
    sheet: {
      visible: isChoosing,
      busyProductId,
      onClose: () => setIsChoosing(false),
      async onPick({ id, name }: { id: number; name: string }) {
        // The ref stops a second pick before the disabled rows have rendered.
        if (!assetId || isBusy.current) return;
        isBusy.current = true;
        setBusyProductId(id);
        try {
          await attach.mutateAsync({ productId: id, assetId });
          // Reached only on success. After a failure the sheet stays open, so the user can pick
          // again.
          setIsChoosing(false);
          Toast.show({
            type: "success",
            text1: "افزوده شد",
            text2: `تصویر به عکس‌های «${name}» اضافه شد.`,
          });
        } catch (error) {
          const text2 = getUserFacingErrorMessage(error, "افزودن تصویر به محصول ناموفق بود.");
          Toast.show({ type: "error", text1: "افزودن به محصول", text2 });
        } finally {
          isBusy.current = false;
          setBusyProductId(null);
        }
      },
    },
  };
}
