/*
 * Shows the purchase invoice form and sends the finished invoice. `usePurchaseForm` owns the
 * input, totals, branch and draft, and the fields below read from it and write back through
 * `change` or `changeItems`. On submit, the form's `build` prepares the input, then `record`
 * checks the session, clears the draft and runs the mutation, in that order. The mutation's state
 * also decides whether a draft may still be kept.
 */
import { useState } from "react";
import { isForbidden, isRefused } from "@/core/http/reply";
import { sessionBusiness, useBusinessId } from "@/core/session/business-store";
import { holdBusiness } from "@/core/session/hold-business";
import { getStoredAuthToken } from "@/core/session/token-storage";
import { ProductPickerModal } from "@/features/inventory/picker/product-picker-modal";
import { useMoneyReady } from "@/money/currency-settings";
import { SupplierPickerSheet } from "@/records/suppliers/supplier-picker-sheet";
import { RecordDateField } from "@/ui/calendar/record-date-field";
import { useFormExit } from "@/ui/form/use-form-exit";
import { RecordFormPage, recordFormExit } from "../../documents/record-form-page";
import { useRecordPurchase } from "../../documents/record-mutations";
import { RecordTextGroup } from "../../documents/record-text-field";
import { useRecordSubmission } from "../../documents/use-record-submission";
import { FormMagicFab } from "../../form-magic/form-magic-fab";
import { FormMagicReviewCard } from "../../form-magic/review-card";
import { useFormMagicController } from "../../form-magic/use-form-magic-controller";
import { RecordFieldGroup } from "../../kit/record-field-group";
import { PurchaseBranchField } from "./purchase-branch-field";
import { type PurchaseCharge, PurchaseChargeFields } from "./purchase-charge-fields";
import { PurchaseLines } from "./purchase-lines";
import { PurchaseReceiptField } from "./purchase-receipt-field";
import { PurchaseSummary } from "./purchase-summary";
import { PurchaseTaxFields } from "./purchase-tax-fields";
import { usePurchaseForm } from "./use-purchase-form";

/** Records a purchase and the resulting debt to the supplier. The key resets the form on a business switch. */
export function RecordPurchaseScreen() {
  return <OpenPurchase key={useBusinessId()} />;
}

function OpenPurchase() {
  // One mutation object serves the whole screen: it sends the invoice, its state decides
  // `keepsDraft`, and the exit handling reads it too.
  const recording = useRecordPurchase();
  const isMoneyReady = useMoneyReady();
  // Keep no draft if the invoice may have been recorded, because a restored draft could record the purchase twice.
  const keepsDraft = recording.isIdle || (isRefused(recording.error) && !recording.isInDoubt);
  // When `keepsDraft` is false, the form reports itself as empty to the draft hook, even though
  // the user's input is still on the screen.
  const form = usePurchaseForm(keepsDraft);
  // Holds, for each charge field, whether it last reported its input as invalid. A charge that has
  // not reported counts as valid, and a single true value disables the record button.
  const [refused, setRefused] = useState<Partial<Record<PurchaseCharge, boolean>>>({});
  const [isPicking, setIsPicking] = useState(false);
  // Covers the whole run of `record`. The mutation's own pending state would start too late,
  // because the session check and the clearing of the draft come before it, and the fields must
  // already be locked then.
  const [busy, setBusy] = useState(false);
  const { values, totals, change, branch, receivesNow } = form;
  // The page and the submission share this exit: the page receives it whole, and the submission
  // gets `exit.finish` as its way to leave.
  const exit = useFormExit({
    isUnsaved: form.isDirty,
    isBusy: busy,
    onDiscard: form.draft.discard,
    ...recordFormExit(recording, "حساب تأمین‌کننده"),
  });
  const { submit, errors, banner } = useRecordSubmission({
    values,
    build: form.build,
    // The order of these steps matters. Whatever throws before the draft is cleared leaves both
    // the draft and the server's purchases untouched.
    record: async (input) => {
      // Taken before the first await, so that the later check refers to the business under which
      // the user pressed record.
      const business = holdBusiness();
      setBusy(true);
      try {
        // First test the connection with a harmless request. If it fails, the purchase is not sent and the draft stays.
        await sessionBusiness((await getStoredAuthToken()) ?? "");
        // The user may have switched business during the awaits above. This check has to come
        // after them and before the draft is cleared and the invoice is sent.
        business.assertSame();
        // Delete the draft before sending, not after. If the app were killed in between, a restored draft could record
        // the purchase twice.
        await form.draft.clear();
        // The `await` is needed: with a plain `return`, the `finally` block would run at once and
        // unlock the form while the request is still under way.
        return await recording.mutateAsync(input);
      } finally {
        // Runs after failures as well, so the user can correct the form and try again.
        setBusy(false);
      }
    },
    successTitle: "فاکتور خرید ثبت شد",
    pendingApprovalText: receivesNow ? GOODS_ARE_IN : undefined,
    failedText: "ثبت فاکتور خرید انجام نشد.",
    // Gives the specific advice only if goods were to be received now and the refusal fits a
    // missing receipt right. With "later" chosen, the advice would be pointless, so the result is
    // null.
    failureText: (error) => (receivesNow && lacksReceiptRight(error) ? CHOOSE_LATER : null),
    leave: exit.finish,
  });
  // Filling from a voice note or photos waits until the currency settings are ready, because the
  // plan is made with the business currency code. It is also off while recording, so that the
  // values do not change under a running submission.
  const magic = useFormMagicController({
    target: "purchase-invoice",
    disabled: busy || !isMoneyReady,
    ...form.magic,
  });
  // The picker modal and the line list both change the items through `form.changeItems`, which
  // updates from the current items and not from a render's copy. Adding lines requires a branch,
  // since the picker is given the branch's id. The summary is left out as long as there are no
  // totals.
  return (
    <>
      <RecordFormPage
        title="فاکتور خرید"
        recordLabel="ثبت فاکتور خرید"
        onRecord={submit}
        isRecording={busy}
        isRecordDisabled={!isMoneyReady || Object.values(refused).some(Boolean)}
        exit={exit}
        banner={banner}
        floating={(bottomOffset) => <FormMagicFab controller={magic} bottomOffset={bottomOffset} />}
      >
        <FormMagicReviewCard controller={magic} />
        <RecordFieldGroup label="تأمین‌کننده" error={errors.supplier}>
          <SupplierPickerSheet
            value={values.supplierPartyId}
            onChange={(supplierPartyId) => change({ supplierPartyId })}
          />
        </RecordFieldGroup>
        <PurchaseBranchField
          branch={branch}
          onChoose={(chosenBranchId) => change({ chosenBranchId })}
          error={errors.branch}
          disabled={busy}
        />
        <RecordFieldGroup label="کالاها" error={errors.lines}>
          <PurchaseLines
            items={values.items}
            totals={totals?.lines}
            onOpenPicker={() => setIsPicking(true)}
            onRemove={(removed) =>
              form.changeItems((items) => items.filter(({ variantId }) => variantId !== removed))
            }
            canAdd={branch.branchId !== null}
            disabled={busy}
          />
        </RecordFieldGroup>
        <PurchaseTaxFields {...form} disabled={busy} />
        <PurchaseChargeFields
          {...form}
          disabled={busy}
          onInvalidChange={(charge, isInvalid) =>
            setRefused((current) => ({ ...current, [charge]: isInvalid }))
          }
        />
        <PurchaseReceiptField {...form} />
        <RecordTextGroup
          label="شمارهٔ فاکتور تأمین‌کننده (اختیاری)"
          accessibilityLabel="شمارهٔ فاکتور تأمین‌کننده"
          ltr
          value={values.supplierInvoiceNo}
          onChangeText={(supplierInvoiceNo) => change({ supplierInvoiceNo })}
          maxLength={60}
          autoCapitalize="none"
          autoCorrect={false}
          disabled={busy}
        />
        <RecordFieldGroup label="تاریخ">
          <RecordDateField
            daysAgo={values.daysAgo}
            onChange={(daysAgo) => change({ daysAgo })}
            disabled={busy}
          />
        </RecordFieldGroup>
        <RecordTextGroup
          label="شرح (اختیاری)"
          accessibilityLabel="شرح فاکتور"
          value={values.description}
          onChangeText={(description) => change({ description })}
          maxLength={1000}
          disabled={busy}
        />
        {totals ? <PurchaseSummary totals={totals} /> : null}
      </RecordFormPage>
      <ProductPickerModal
        visible={isPicking}
        onClose={() => setIsPicking(false)}
        branchId={branch.branchId}
        items={values.items}
        onItemsChange={form.changeItems}
        isAdjustment={false}
        requiresUnitPrice
        unitPriceLabel="قیمت خرید"
      />
    </>
  );
}

/**
 * Used when the invoice awaits approval but the goods were received with it: stock has changed
 * already, and only the amount is still to be posted. The constants down here are read during
 * rendering or later, when the module has finished loading, so they may stand below the component.
 */
const GOODS_ARE_IN =
  "کالاها به موجودی انبار اضافه شدند؛ فقط مبلغ فاکتور پس از تأیید مدیر در حساب‌ها ثبت می‌شود.";
const CHOOSE_LATER = "برای ثبت رسید انبار دسترسی ندارید؛ «هنوز نرسیده» را انتخاب کنید.";

/** For these codes, `isForbidden` is also true, but the cause is not a missing permission for stock receipts. */
const OTHER_REFUSALS = ["ACCOUNTING_NOT_ACTIVE", "DATA_SCOPE_DENIED"];

/**
 * `isForbidden` must come first, because it narrows the unknown error so that `code` can be read.
 * A forbidden error without a code counts as a missing receipt right, whereas DATA_SCOPE_DENIED
 * does not.
 */
const lacksReceiptRight = (error: unknown) =>
  isForbidden(error) && !OTHER_REFUSALS.includes(error.code ?? "");
