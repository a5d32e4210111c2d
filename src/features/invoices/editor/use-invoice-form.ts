/*
 * Holds the editable state of one invoice and derives from it, on each render, the totals and the
 * request body. The shop's settings fill the gaps: the payment type as long as none is chosen, and
 * the usual tax rate once it has loaded. Line changes go through `changeLines`, which works on the
 * latest state, so several changes in a row do not overwrite each other.
 */
import { useCallback, useState } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import type { InvoiceDraftLine } from "@/domain/invoices/draft-lines";
import { INVOICE_UNIT_OPTIONS } from "@/domain/invoices/labels";
import type { InvoiceKind, InvoiceRecord } from "@/domain/invoices/records";
import { resolveInvoiceSettings } from "@/domain/invoices/settings";
import { computeInvoiceTotals } from "@/domain/invoices/totals";
import { useInvoiceSettings } from "../api";
import {
  formValuesOf,
  givesNewDiscount,
  type InvoiceFormValues,
  invoiceInputOf,
  withUsualTax,
} from "./form-values";
import { unitAfter } from "./line-draft";

/** The values of the invoice form, the functions that change them, and the totals and request body based on them. */
export function useInvoiceForm(invoice?: InvoiceRecord) {
  // Built once, because `isChanged` compares by identity with this object. Every change makes a
  // new object, so typing the old value again still counts as a change.
  const [initial] = useState(() => formValuesOf(invoice));
  const initialKind = invoice?.kind ?? "INVOICE";
  const initialDueDate = invoice?.dueDate ?? null;
  const [values, setValues] = useState(initial);
  const [kind, setKind] = useState<InvoiceKind>(initialKind);
  const [dueDate, setDueDate] = useState(initialDueDate);
  const { can, unknown } = usePermissions();
  // While the permissions are unknown, discounts count as allowed, so `isDiscountRefused` stays
  // false until the right is known to be missing.
  const mayDiscount = unknown || can("pricing.discount");

  const stored = useInvoiceSettings();
  const settings = resolveInvoiceSettings(stored.data);
  // Null means that the rate is not known. The resolved settings are not used for it before the
  // request succeeds, or a fallback could pass for the shop's own rate.
  const usualTaxRate = stored.isSuccess ? settings.defaultTaxRatePercent : null;
  const lastLine = values.lines.at(-1);
  const paymentType = values.chosenPaymentType ?? settings.defaultPaymentType;

  const change = (changes: Partial<InvoiceFormValues>) =>
    setValues((current) => ({ ...current, ...changes }));
  // The empty dependency list keeps this function the same between renders, and `removeLine` with
  // it.
  const changeLines = useCallback(
    (changed: (lines: InvoiceDraftLine[]) => InvoiceDraftLine[]) =>
      setValues((current) => ({ ...current, lines: changed(current.lines) })),
    [],
  );

  return {
    values,
    isChanged: values !== initial || kind !== initialKind || dueDate !== initialDueDate,
    change,
    kind,
    setKind,
    paymentType,
    dueDate,
    setDueDate,
    unitLabel: (lastLine && unitAfter(lastLine)) ?? INVOICE_UNIT_OPTIONS[0],
    usualTaxRate,
    settingsQuery: stored,
    template: settings.defaultTemplate,
    mayDiscount,
    isDiscountRefused: !mayDiscount && givesNewDiscount(values, initial),
    totals: computeInvoiceTotals(withUsualTax(values.lines, usualTaxRate), values.discount),
    input: { kind, ...invoiceInputOf(values, { paymentType, dueDate, usualTaxRate }) },
    /** Replaces the line with the same key, or adds the line at the end. */
    putLine: (line: InvoiceDraftLine) =>
      changeLines((lines) =>
        lines.some(({ key }) => key === line.key)
          ? lines.map((one) => (one.key === line.key ? line : one))
          : [...lines, line],
      ),
    addLines: (added: InvoiceDraftLine[]) => changeLines((lines) => [...lines, ...added]),
    removeLine: useCallback(
      (removed: string) => changeLines((lines) => lines.filter(({ key }) => key !== removed)),
      [changeLines],
    ),
  };
}

export type InvoiceForm = ReturnType<typeof useInvoiceForm>;
