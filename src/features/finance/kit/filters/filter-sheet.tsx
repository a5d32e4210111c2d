import { type ReactNode, useState } from "react";
import { haptic } from "@/ui/haptic";
import { SheetBody } from "@/ui/sheet/app-sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import type { FinanceFilterValues } from "../../core/filters";
import { FinanceSheet } from "../finance-sheet";

type FilterFormProps<Filters extends FinanceFilterValues> = {
  onClose: () => void;
  /** The filters as they are set in the route. */
  value: Filters;
  defaults: Filters;
  /** Filters that "پاک کردن" leaves alone, such as the search text. */
  preserve?: readonly string[];
  onApply: (filters: Filters) => void;
  children: (filters: Filters, update: (changes: Partial<Filters>) => void) => ReactNode;
};

type FinanceFilterSheetProps<Filters extends FinanceFilterValues> = FilterFormProps<Filters> & {
  isOpen: boolean;
  title?: string;
};

/** Changes are applied only by the "اعمال" button. Closing the sheet in any other way discards them. */
export function FinanceFilterSheet<Filters extends FinanceFilterValues>({
  isOpen,
  title = "فیلترها",
  ...form
}: FinanceFilterSheetProps<Filters>) {
  return (
    <FinanceSheet isOpen={isOpen} onClose={form.onClose} title={title}>
      <FilterForm {...form} />
    </FinanceSheet>
  );
}

function FilterForm<Filters extends FinanceFilterValues>({
  onClose,
  value,
  defaults,
  preserve = [],
  onApply,
  children,
}: FilterFormProps<Filters>) {
  // Only the changes made in this sheet. A copy of all filters would undo a search that was typed just before, because
  // its text reaches the route only after the sheet has opened.
  const [changes, setChanges] = useState<Partial<Filters>>({});
  const filters: Filters = { ...value, ...changes };
  const clear = () =>
    setChanges((current) => {
      const cleared = Object.entries(defaults).filter(([key]) => !preserve.includes(key));
      return { ...current, ...Object.fromEntries(cleared) };
    });
  return (
    <SheetBody
      footer={
        <SheetFooterActions
          primaryLabel="اعمال"
          onPrimaryPress={() => {
            haptic.selection();
            onApply(filters);
            onClose();
          }}
          secondaryLabel="پاک کردن"
          onSecondaryPress={clear}
        />
      }
    >
      {children(filters, (update) => setChanges((current) => ({ ...current, ...update })))}
    </SheetBody>
  );
}
