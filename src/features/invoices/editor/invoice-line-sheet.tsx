import type { BottomSheetScrollViewMethods } from "@gorhom/bottom-sheet";
import { useEffect, useRef, useState } from "react";
import type { TextInput } from "react-native";
import type { InvoiceDraftLine } from "@/domain/invoices/draft-lines";
import { useAfterCorrection } from "@/ui/form/use-after-correction";
import { haptic } from "@/ui/haptic";
import { AppSheet, SheetBody } from "@/ui/sheet/app-sheet";
import { blankLine, draftOf, type LineDraft, lineErrors, lineOf, unitAfter } from "./line-draft";
import { LineFields } from "./line-fields";

type InvoiceLineSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  /** The line to edit; without one the sheet adds lines, one after another. */
  line?: InvoiceDraftLine;
  /** The buyer's customer id; null if there is no buyer or the buyer is not one of the shop's customers. */
  customerId: number | null;
  defaultUnitLabel: string | null;
  defaultTaxRate: number | null;
  mayDiscount: boolean;
  onCommit: (line: InvoiceDraftLine) => void;
};

export function InvoiceLineSheet(props: InvoiceLineSheetProps) {
  const { isOpen, onOpenChange, line, defaultUnitLabel, defaultTaxRate, mayDiscount, onCommit } = props;
  const [typed, setTyped] = useState<LineDraft | null>(null);
  const [refusals, setRefusals] = useState(0);
  const [addedName, setAddedName] = useState<string>();
  const nameInput = useRef<TextInput>(null);
  const scroller = useRef<BottomSheetScrollViewMethods>(null);
  const draft = typed ?? (line ? draftOf(line) : blankLine(defaultUnitLabel));
  const errors = lineErrors(draft);
  // A line keeps the discount that it already has, even if the user may not give discounts.
  const takesDiscount = mayDiscount || Boolean(line?.discountPercent || line?.discountAmount);

  const isWrongAbove = Boolean(errors.name || errors.quantity);
  // Scroll to the invalid field: unlike the button, it may be out of sight.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once for each press with invalid fields
  useEffect(() => {
    if (refusals === 0) return;
    if (isWrongAbove) scroller.current?.scrollTo({ y: 0 });
    // Wait for the next frame, because Android would otherwise scroll before the error text has rendered.
    else requestAnimationFrame(() => scroller.current?.scrollToEnd());
  }, [refusals]);

  const close = () => {
    setTyped(null);
    setRefusals(0);
    setAddedName(undefined);
    onOpenChange(false);
  };
  const commit = useAfterCorrection(() => {
    if (Object.keys(errors).length > 0) {
      haptic.error();
      setRefusals(refusals + 1);
      return;
    }
    onCommit(lineOf(draft, { line, usualTaxRate: defaultTaxRate, takesDiscount }));
    if (line) {
      haptic.success();
      close();
      return;
    }
    haptic.selection();
    setAddedName(draft.name.trim());
    setTyped(blankLine(unitAfter(draft)));
    setRefusals(0);
    nameInput.current?.focus();
    // The focus scrolls only as far as the name field, but the message that the line was added is above it.
    requestAnimationFrame(() => scroller.current?.scrollTo({ y: 0 }));
  });

  return (
    <AppSheet
      isOpen={isOpen}
      onClose={close}
      savesTyping={Boolean(addedName) && !draft.name}
      title={line ? "ویرایش ردیف" : "افزودن ردیف"}
      primaryLabel={line ? "تایید" : "افزودن"}
      primaryAccessibilityLabel={line ? "تایید ردیف" : "افزودن ردیف به فاکتور"}
      onPrimaryPress={commit}
      scrolls={false}
    >
      <SheetBody ref={scroller}>
        <LineFields
          draft={draft}
          // Null hides the note that group prices do not apply. For an existing line whose product is unchanged,
          // that note could be wrong: a line that comes from an order has the price of the customer's group.
          customerId={line?.variantId === draft.variantId ? null : props.customerId}
          taxRate={line?.taxRatePercent ?? defaultTaxRate}
          onChange={(changes) => setTyped({ ...draft, ...changes })}
          errors={refusals > 0 ? errors : {}}
          takesDiscount={takesDiscount}
          addedName={addedName}
          nameInput={nameInput}
        />
      </SheetBody>
    </AppSheet>
  );
}
