import { useRef, useState } from "react";
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { FastModal } from "@/ui/sheet/sheet";
import type { ChangeItems } from "../lines/line-changes";
import type { VariantSearchHit } from "../variant-search";
import { OpenPicker } from "./open-picker";

export type ProductPickerModalProps = {
  visible: boolean;
  onClose: () => void;
  branchId: number | null;
  items: InventoryDocumentItem[];
  /** Told every change at once, as an update of the lines before it. */
  onItemsChange: ChangeItems;
  /** The lines hold what was counted. */
  isAdjustment: boolean;
  requiresUnitPrice: boolean;
  unitPriceLabel?: string;
  /** What a new line proposes; selling prices are no costs, so nothing without it. */
  resolveDefaultUnitPrice?: (variant: VariantSearchHit) => string;
};

/** Fills a document with goods: found by name, scanned one after the other, or created on the spot. */
export function ProductPickerModal({ visible, ...props }: ProductPickerModalProps) {
  // Every opening begins anew, also one that comes before the last has faded out.
  const [generation, setGeneration] = useState(0);
  const [wasVisible, setWasVisible] = useState(false);
  if (visible !== wasVisible) {
    setWasVisible(visible);
    if (visible) setGeneration(generation + 1);
  }
  const goBack = useRef<() => void>(null);
  return (
    <FastModal
      visible={visible}
      onRequestClose={() => goBack.current?.()}
      variant="fullscreen"
      backdropOpacity={0}
    >
      <OpenPicker key={generation} generation={generation} visible={visible} goBack={goBack} {...props} />
    </FastModal>
  );
}
