import { useRef, useState } from "react";
import type { TextInput } from "react-native";
import type { InvoiceDraftLine } from "@/domain/invoices/draft-lines";
import { AppSheet } from "@/ui/app-sheet";
import { haptic } from "@/ui/haptic";
import { blankLine, draftOf, type LineDraft, lineErrors, lineOf } from "./line-draft";
import { LineFields } from "./line-fields";

type InvoiceLineSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  /** The line to edit; without one the sheet adds lines, one after another. */
  line?: InvoiceDraftLine;
  defaultUnitLabel: string | null;
  defaultTaxRate: number | null;
  mayDiscount: boolean;
  onCommit: (line: InvoiceDraftLine) => void;
};

export function InvoiceLineSheet(props: InvoiceLineSheetProps) {
  const { isOpen, onOpenChange, line, defaultUnitLabel, defaultTaxRate, mayDiscount, onCommit } = props;
  const [typed, setTyped] = useState<LineDraft | null>(null);
  const [showsErrors, setShowsErrors] = useState(false);
  const [addedName, setAddedName] = useState<string>();
  const nameInput = useRef<TextInput>(null);
  const draft = typed ?? (line ? draftOf(line) : blankLine(defaultUnitLabel));
  const errors = lineErrors(draft);
  // A discount that the line came with stays, whoever edits it.
  const takesDiscount = mayDiscount || Boolean(line?.discountPercent || line?.discountAmount);

  const close = () => {
    setTyped(null);
    setShowsErrors(false);
    setAddedName(undefined);
    onOpenChange(false);
  };
  const commit = () => {
    if (Object.keys(errors).length > 0) {
      haptic.error();
      setShowsErrors(true);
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
    setTyped(blankLine(draft.unitLabel));
    setShowsErrors(false);
    nameInput.current?.focus();
  };

  return (
    <AppSheet
      isOpen={isOpen}
      onClose={close}
      title={line ? "ویرایش ردیف" : "افزودن ردیف"}
      primaryLabel={line ? "تایید" : "افزودن"}
      primaryAccessibilityLabel={line ? "تایید ردیف" : "افزودن ردیف به فاکتور"}
      onPrimaryPress={commit}
    >
      <LineFields
        draft={draft}
        onChange={(changes) => setTyped({ ...draft, ...changes })}
        errors={showsErrors ? errors : {}}
        takesDiscount={takesDiscount}
        addedName={addedName}
        nameInput={nameInput}
      />
    </AppSheet>
  );
}
