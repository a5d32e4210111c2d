/*
 * Holds the wording and amount tone for each side of the aging report, so that the components can
 * show receivables and payables without checking the side themselves.
 */
import type { AmountTone } from "@/domain/accounting/money-values";
import type { AgingSide } from "@/domain/accounting/report-records";

export interface AgingSideTexts {
  label: string;
  tone: AmountTone;
  totalLabel: string;
  emptyTitle: string;
}

/**
 * The `Record` type makes the compiler demand an entry for each side.
 */
export const AGING_SIDES: Readonly<Record<AgingSide, AgingSideTexts>> = {
  RECEIVABLE: {
    label: "طلب",
    tone: "in",
    totalLabel: "جمع طلب از اشخاص",
    emptyTitle: "طلب بازی از اشخاص ندارید",
  },
  PAYABLE: {
    label: "بدهی",
    tone: "out",
    totalLabel: "جمع بدهی به اشخاص",
    emptyTitle: "بدهی بازی به اشخاص ندارید",
  },
};
