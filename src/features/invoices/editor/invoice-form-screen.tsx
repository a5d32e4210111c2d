/*
 * Puts the invoice form together: cards in a scroll view, a bar with the total and the issue
 * button, and the sheets that edit one part each. `useInvoiceForm` holds the values and totals,
 * and cards and sheets report changes back to it. `useInvoiceSave` and `useInvoiceMagic` work on
 * that same form object. The screen's own state only covers which sheet is open, which line it
 * edits and how high the bar is.
 */
import { useCallback, useState } from "react";
import { ScrollView, View } from "react-native";
import { INVOICE_KIND_LABELS } from "@/domain/invoices/labels";
import type { InvoiceRecord } from "@/domain/invoices/records";
import { FormMagicFab } from "@/features/finance/form-magic/form-magic-fab";
import { FormMagicReviewCard } from "@/features/finance/form-magic/review-card";
import { OrderStickyBar } from "@/money/order-sticky-bar";
import { usePriceFormatter } from "@/money/price-formatter";
import { SegmentedTabs } from "@/ui/segmented-tabs";
import { BuyerCard } from "./buyer-card";
import { EditorHeader } from "./editor-header";
import { discountLabel } from "./form-values";
import { InvoiceBuyerSheet } from "./invoice-buyer-sheet";
import { InvoiceDiscountSheet } from "./invoice-discount-sheet";
import { InvoiceLineSheet } from "./invoice-line-sheet";
import { InvoiceTotalsCard } from "./invoice-totals-card";
import { PriceNote } from "./line-fields";
import { LinesCard } from "./lines-card";
import { PaymentTermsCard } from "./payment-terms-card";
import { SettingsNotice } from "./settings-notice";
import { useInvoiceForm } from "./use-invoice-form";
import { useInvoiceMagic } from "./use-invoice-magic";
import { useInvoiceSave } from "./use-invoice-save";
import { VoiceLinesSheet } from "./voice-lines-sheet";

/**
 * Held in a single state value, so two sheets cannot be open at once.
 */
type Sheet = "buyer" | "discount" | "line" | "voice";

/**
 * The order here is the order of the tabs. `as const` keeps the values as literal types instead of
 * widening them to string.
 */
const KINDS = (["INVOICE", "PROFORMA"] as const).map((value) => ({
  value,
  label: INVOICE_KIND_LABELS[value],
}));

/** Space at the end of the form, so that the last card can be scrolled out from under the floating button. */
const MAGIC_ROOM = 88;

/** The form for a new invoice or, if `invoice` is given, for editing that draft. */
export function InvoiceFormScreen({ invoice }: { invoice?: InvoiceRecord }) {
  const { formatPrice } = usePriceFormatter();
  // Has to come first, because saving and the magic entry both take the form. Magic is disabled
  // during a save and after issuing, so that it does not alter lines that are being sent or are
  // already issued.
  const form = useInvoiceForm(invoice);
  const { save, isSaving, isIssued, isDone } = useInvoiceSave(form, invoice);
  const magic = useInvoiceMagic(form, { disabled: isSaving || isIssued });
  const [sheet, setSheet] = useState<Sheet | null>(null);
  // Null means a new line. The key is stored instead of the line, so the sheet gets the line as it
  // currently stands in the form. A key whose line is gone finds nothing, which the sheet receives
  // just like a new line.
  const [editedKey, setEditedKey] = useState<string | null>(null);
  // Zero until the bar has been measured. At a height of 100, the scroll content gets 188 of
  // bottom padding and the floating button sits at 116.
  const [barHeight, setBarHeight] = useState(0);
  const { values, totals } = form;
  const { buyer, lines, discount } = values;
  // Lines from a voice note or photo may lack a price. Drafts are not checked, because those from orders may have free
  // lines.
  const unpriced = invoice ? undefined : lines.find(({ unitPrice }) => unitPrice === 0);

  // Gives a sheet its open state and its callback. For example, if "line" has opened and "buyer"
  // then reports its closing, `open` is "line", which differs from "buyer", so it is left alone.
  // The updater function is needed for this, as `sheet` from an older render could be out of date.
  const bind = (name: Sheet) => ({
    isOpen: sheet === name,
    // A sheet may report its closing only after the next sheet has opened. The next sheet must then stay open.
    onOpenChange: (isOpen: boolean) => setSheet((open) => (isOpen ? name : open === name ? null : open)),
  });
  // Sets the key along with the sheet, so that the sheet never opens on the line edited before.
  // The callback keeps its identity between renders.
  const openLine = useCallback((key: string | null) => {
    setEditedKey(key);
    setSheet("line");
  }, []);

  // The draft button needs a line but ignores prices, whereas the issue button of a new invoice
  // names the first line priced at 0 as the reason why it is disabled. Once `isDone` is true, the
  // header counts the form as neither unsaved nor saving, so leaving raises no question. The bar
  // adds both kinds of discount: 30 on lines and 20 on the invoice show as 50.
  return (
    <View className="flex-1 bg-background">
      <EditorHeader
        title={invoice ? "ویرایش فاکتور" : "فاکتور جدید"}
        onSaveDraft={() => void save("draft")}
        canSave={lines.length > 0 && !isSaving && !isIssued}
        isUnsaved={form.isChanged && !isDone}
        isSaving={isSaving && !isDone}
      />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ gap: 12, padding: 16, paddingBottom: barHeight + MAGIC_ROOM }}
      >
        <FormMagicReviewCard controller={magic} />
        <SegmentedTabs
          accessibilityLabel="نوع سند"
          options={KINDS}
          value={form.kind}
          onChange={form.setKind}
        />
        <SettingsNotice query={form.settingsQuery} />
        <BuyerCard buyer={buyer} onPress={() => setSheet("buyer")} />
        <LinesCard
          lines={lines}
          totals={totals}
          formatPrice={formatPrice}
          onAdd={() => openLine(null)}
          onSpeak={() => setSheet("voice")}
          onEdit={openLine}
          onRemove={form.removeLine}
        />
        {/* Says that the prices of the customer's group do not apply. Hidden for an existing draft, where that may be
            wrong: lines that come from an order have the group's prices. */}
        {!invoice && lines.some(({ variantId }) => variantId) ? (
          <PriceNote customerId={buyer.customerId} />
        ) : null}
        <PaymentTermsCard
          paymentType={form.paymentType}
          onChangePaymentType={(chosenPaymentType) => form.change({ chosenPaymentType })}
          dueDate={form.dueDate}
          onChangeDueDate={form.setDueDate}
        />
        <InvoiceTotalsCard
          totals={totals}
          onPressDiscount={form.mayDiscount || discount.value > 0 ? () => setSheet("discount") : undefined}
          discountLabel={discountLabel(discount, formatPrice)}
        />
      </ScrollView>
      <OrderStickyBar
        label={form.kind === "PROFORMA" ? "صدور پیش‌فاکتور" : "صدور فاکتور"}
        itemCount={lines.length}
        discountTotal={totals.lineDiscountTotal + totals.invoiceDiscountAmount}
        total={totals.total}
        formatPrice={formatPrice}
        disabledReason={
          lines.length === 0
            ? "دست‌کم یک ردیف به فاکتور اضافه کنید"
            : unpriced && `«${unpriced.name}» قیمت ندارد؛ قیمت را وارد کنید.`
        }
        isSaving={isSaving}
        isSuccess={isIssued}
        onSubmit={() => void save("issue")}
        onMeasure={setBarHeight}
      />

      <InvoiceBuyerSheet
        {...bind("buyer")}
        value={buyer}
        onChange={(chosen) => form.change({ buyer: chosen })}
      />
      <InvoiceDiscountSheet
        {...bind("discount")}
        value={discount}
        onChange={(chosen) => form.change({ discount: chosen })}
        mayDiscount={form.mayDiscount}
        netBeforeDiscount={totals.subtotal - totals.lineDiscountTotal}
        appliedAmount={totals.invoiceDiscountAmount}
      />
      <InvoiceLineSheet
        {...bind("line")}
        line={lines.find(({ key }) => key === editedKey)}
        customerId={buyer.customerId}
        defaultUnitLabel={form.unitLabel}
        defaultTaxRate={form.usualTaxRate}
        mayDiscount={form.mayDiscount}
        onCommit={form.putLine}
      />
      <VoiceLinesSheet
        isOpen={sheet === "voice"}
        onClose={() => bind("voice").onOpenChange(false)}
        usualTaxRate={form.usualTaxRate}
        onAdd={form.addLines}
      />
      <FormMagicFab controller={magic} bottomOffset={barHeight + 16} />
    </View>
  );
}
