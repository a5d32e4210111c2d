/*
 * Shows one purchase invoice, chosen by the `invoiceId` in the route. `FinanceRecordScreen`
 * receives the query and passes the loaded invoice to four sections: the hero with amount and
 * status, the facts, the lines and the totals. The sections fetch nothing themselves; each one
 * picks its fields from the same invoice and leaves out what has no value.
 */
import { useLocalSearchParams } from "expo-router";
import Receipt from "lucide-react-native/icons/receipt";
import type { PurchaseInvoice } from "@/domain/accounting/document-records";
import type { DocumentStatus } from "@/domain/accounting/document-status";
import { parseMoney } from "@/domain/accounting/money-values";
import { formatJalaliLabel, toPersianNumber } from "@/domain/dates/finance-labels";
import { faNumber } from "@/domain/text/fa-number";
import { usePriceFormatter } from "@/money/price-formatter";
import { FINANCE_ROUTES } from "../../core/routes";
import { usePurchase } from "../../documents/api";
import { AmountRows } from "../../documents/detail/amount-rows";
import { DocumentFacts, journalEntryFact } from "../../documents/detail/document-facts";
import { DocumentHero } from "../../documents/detail/document-hero";
import { FinanceRecordScreen } from "../../kit/record-screen";
import { FinanceSection } from "../../kit/section";
import { DocumentStatusChip } from "../../kit/status-chip";

/** Shows a saved purchase invoice. */
export function PurchaseScreen() {
  const params = useLocalSearchParams<{ invoiceId: string | string[] }>();
  // A route parameter may be a string or an array of strings; wrapping and flattening it handles
  // both, and the first entry is used.
  const query = usePurchase([params.invoiceId].flat()[0]);
  const title = query.data ? toPersianNumber(query.data.label) : "فاکتور خرید";
  return (
    <FinanceRecordScreen query={query} title={title} icon={Receipt}>
      {(invoice) => (
        <>
          <Hero invoice={invoice} />
          <Details invoice={invoice} />
          <Lines invoice={invoice} />
          <Totals invoice={invoice} />
        </>
      )}
    </FinanceRecordScreen>
  );
}

type InvoiceProps = { invoice: PurchaseInvoice };

/**
 * Reduces the invoice's status to the three that the chip and hero can show. `RETURNED` becomes
 * `REVERSED`, and any status that is not listed here counts as `POSTED`.
 */
function shownStatus(status: string): DocumentStatus {
  if (status === "DRAFT") return status;
  return status === "REVERSED" || status === "RETURNED" ? "REVERSED" : "POSTED";
}

function Hero({ invoice: { supplier, grandTotal, status, statusLabel, event } }: InvoiceProps) {
  // The icon and tone follow the reduced status, but `statusLabel` keeps the invoice's own
  // wording. A returned invoice therefore looks reversed while its label can still say something
  // else.
  const shown = shownStatus(status);
  return (
    <DocumentHero
      label={supplier.displayName}
      amount={grandTotal}
      tone="out"
      isReversed={shown === "REVERSED"}
      event={event}
    >
      <DocumentStatusChip status={shown} label={statusLabel} />
    </DocumentHero>
  );
}

function Details({ invoice }: InvoiceProps) {
  // The due date, supplier's invoice number and description are optional: when one is empty, its
  // `&&` yields a falsy entry in place of a fact. Likewise, a supplier without an id gets no link.
  const { supplier, effectiveDate, dueDate, supplierInvoiceNo, description, journalEntry } = invoice;
  return (
    <DocumentFacts
      facts={[
        {
          label: "تأمین‌کننده",
          value: supplier.displayName,
          path: supplier.id && FINANCE_ROUTES.party(supplier.id),
        },
        { label: "تاریخ", value: formatJalaliLabel(effectiveDate) },
        dueDate && { label: "سررسید", value: formatJalaliLabel(dueDate) },
        supplierInvoiceNo && { label: "شمارهٔ فاکتور تأمین‌کننده", value: supplierInvoiceNo, ltr: true },
        description && { label: "توضیح", value: toPersianNumber(description) },
        journalEntryFact(journalEntry),
      ]}
    />
  );
}

function Lines({ invoice: { lines } }: InvoiceProps) {
  const { formatPrice } = usePriceFormatter();
  // Without lines the section is left out, heading included. The hook above has to run before this
  // return, since React needs the same hooks on every render.
  if (lines.length === 0) return null;
  return (
    <FinanceSection
      title="ردیف‌ها"
      subtitle={lines.length > 1 ? `${toPersianNumber(lines.length)} ردیف` : undefined}
    >
      <AmountRows
        rows={lines.map(({ id, productName, account, description, quantity, unitCost, lineTotal }) => ({
          key: id,
          title: toPersianNumber(productName || account?.name || description || "ردیف فاکتور"),
          subtitle: `${faNumber(parseMoney(quantity))} × ${formatPrice(parseMoney(unitCost), undefined, { withSymbol: false })}`,
          amount: lineTotal,
        }))}
      />
    </FinanceSection>
  );
}

function Totals({ invoice }: InvoiceProps) {
  // `adjustments` may be missing from the invoice, and the default lets it be spread below.
  const { status, subtotal, discountTotal, taxTotal, shippingTotal, adjustments = [] } = invoice;
  // The discount is negated so that it reads as a deduction: 600 becomes -600. The filter below
  // therefore compares absolute values; a plain `> 0` would drop the discount along with the rows
  // that are zero.
  const parts = [
    { key: "subtotal", title: "جمع ردیف‌ها", amount: subtotal },
    { key: "discount", title: "تخفیف", amount: -parseMoney(discountTotal) },
    { key: "tax", title: "مالیات بر ارزش افزوده", amount: taxTotal },
    { key: "shipping", title: "هزینهٔ حمل", amount: shippingTotal },
    ...adjustments.map(({ id, name, amount }) => ({ key: `adjustment-${id}`, title: name, amount })),
  ];
  // Left out for `DRAFT` and `REVERSED`. That check uses the invoice's own status, not the result
  // of `shownStatus`.
  const payment = [
    { key: "paid", title: "پرداخت‌شده", amount: invoice.paidAmount },
    { key: "remaining", title: "مانده", amount: invoice.remaining },
  ];
  return (
    <FinanceSection title="جمع فاکتور">
      <AmountRows
        rows={[
          ...parts.filter(({ amount }) => Math.abs(parseMoney(amount)) > 0),
          { key: "total", title: "مبلغ نهایی", amount: invoice.grandTotal },
          ...(status === "DRAFT" || status === "REVERSED" ? [] : payment),
        ]}
      />
    </FinanceSection>
  );
}
