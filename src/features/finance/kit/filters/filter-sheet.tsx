import { type ReactNode, useState } from "react";
import { haptic } from "@/ui/haptic";
import { SheetBody } from "@/ui/sheet/app-sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import type { FinanceFilterValues } from "../../core/filters";
import { FinanceSheet } from "../finance-sheet";

type FilterFormProps<Filters extends FinanceFilterValues> = {
  onClose: () => void;
  /** The filters as the route holds them. */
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

/** Nothing reaches the screen before "اعمال"; closed any other way, the sheet forgets. */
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
  // Only what the user changed here: a search that was typed just before must not be put back.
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
