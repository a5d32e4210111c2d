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
  /** Called for each change, with a function that takes the current lines and returns the new ones. */
  onItemsChange: ChangeItems;
  /** Whether the document is a count, whose lines contain the counted quantities. */
  isAdjustment: boolean;
  requiresUnitPrice: boolean;
  unitPriceLabel?: string;
  /** Returns the default unit cost of a line. If absent, the cost starts empty, as a selling price is not a cost. */
  resolveDefaultUnitPrice?: (variant: VariantSearchHit) => string;
};

/** Lets the user add products to a document or purchase: by searching for them, scanning them, or creating new ones. */
export function ProductPickerModal({ visible, ...props }: ProductPickerModalProps) {
  // Reset the picker whenever it opens, even if it is still fading out from the last time.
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
