/*
 * Renders the whole screen for creating or editing an inventory document and connects the hooks
 * behind it. One form store holds the document; the branch, count and save hooks all receive that
 * store, and the fields write to it directly. A type or branch that the user picks goes through
 * `change` instead, because it can start or end a count. Saving and leaving depend on each other:
 * a successful save leaves through the exit hook, and the exit hook is told when a save is
 * running. The fields appear only after the stored document is hydrated and the caller has
 * finished loading.
 */
import { type Href, Stack, useRouter } from "expo-router";
import { useCallback, useState } from "react";
import { Keyboard, View } from "react-native";
import { useBusinessId } from "@/core/session/business-store";
import { type InventoryFormType, lineModeOf } from "@/domain/inventory/form-types";
import { usePriceFormatter } from "@/money/price-formatter";
import { SupplierPickerSheet } from "@/records/suppliers/supplier-picker-sheet";
import { FieldLabel } from "@/ui/form/field-label";
import { FormCard } from "@/ui/form/form-card";
import { FormField } from "@/ui/form/form-field";
import { FormPageHeader } from "@/ui/form/form-page-header";
import { useFormExit } from "@/ui/form/use-form-exit";
import { MobileScreenHeaderCloseAction, MobileScreenHeaderPrimaryAction } from "@/ui/header/screen-header";
import { KeyboardAwareScrollView } from "@/ui/keyboard";
import { ListLoading } from "@/ui/list/list-states";
import { Toast } from "@/ui/toast";
import { type ChangeItems, totalsOf } from "../lines/line-changes";
import { NONE } from "../numbers";
import { ProductPickerModal } from "../picker/product-picker-modal";
import { BranchFields } from "./branch-fields";
import { ConflictDialog } from "./conflict-dialog";
import { CountNotice } from "./count-notice";
import { questionBefore, useCountQuestion } from "./count-question";
import {
  AS_NEW_DOCUMENT,
  chooseBranch,
  chooseType,
  type InventoryDocumentInitialData,
} from "./document-form";
import { DocumentLines } from "./document-lines";
import { InventoryDocumentStickyBar } from "./sticky-bar";
import { DocumentTypeCard } from "./type-card";
import { useCountStart } from "./use-count-start";
import { useDocumentBranch } from "./use-document-branch";
import { useDocumentForm } from "./use-document-form";
import { type SaveReceipt, useDocumentSave } from "./use-document-save";

const STOCK_SECTION: Href = "/(tabs)/manage?type=inventory-documents";
/** Counted lines start with an empty unit cost. This is also the picker's default for all other lines. */
const NO_PRICE = () => "";

type InventoryDocumentFormProps = {
  /**
   * In "edit" mode the type cannot be changed, because the type card then gets no `onChange`.
   */
  mode: "create" | "edit";
  initialType?: InventoryFormType;
  isTypeAsked?: boolean;
  /** The document types that the user may create. Only for a new document. */
  types?: readonly InventoryFormType[];
  initialData?: InventoryDocumentInitialData;
  /** Saves a goods receipt. If that fails, shows the error to the user and rejects. */
  onSave: SaveReceipt;
  /**
   * The caller's own saving state. Either this or the form's `isSubmitting` is enough to block
   * input, saving and closing.
   */
  isSaving: boolean;
  /**
   * While true, the loading state replaces the fields and the save button stays disabled, even if
   * the form is already hydrated.
   */
  isLoading?: boolean;
};

/**
 * The form for a new document or an edited receipt. Resets on a business switch, because a document belongs to the
 * business in which it was started.
 */
export function InventoryDocumentForm(props: InventoryDocumentFormProps) {
  const businessId = useBusinessId();
  // React mounts a new `OpenDocument` when the key changes, so the state and effects of all its
  // hooks start again together, and no hook needs reset code of its own.
  return <OpenDocument key={businessId} {...props} />;
}

function OpenDocument(props: InventoryDocumentFormProps) {
  const { mode, onSave, isSaving, isLoading = false } = props;
  const router = useRouter();
  const { formatPrice } = usePriceFormatter();
  const { form, document, isHydrated, isChanged, recordedBranchId, draft } = useDocumentForm(props);
  // The order of these hooks is fixed by their inputs: the branch hook needs the store and the
  // hydration state from the form hook, and the count hook needs the branch that was found valid
  // here.
  const branch = useDocumentBranch(form, isHydrated, recordedBranchId);
  const countStart = useCountStart(form, { branchId: branch.validBranchId, writeNow: draft.writeNow });
  const [isPicking, setIsPicking] = useState(false);

  const { documentType, items } = document;
  const lineMode = lineModeOf(documentType);
  // Any mode other than "none" makes the picker ask for a unit price.
  const hasPrices = lineMode.unitCost !== "none";
  // The service saves the description when the count starts, and does not change it afterwards.
  const isDescriptionFixed =
    documentType === "COUNT" && (countStart.isStarting || document.countStartedAt !== null);
  // A type can have prices and still get no money total: if its lines are counted, the second
  // argument is false although `hasPrices` is true.
  const totals = totalsOf(items, hasPrices && !lineMode.counted);
  // The updater receives the items that are in the store at that moment, not the rendered ones, so
  // two changes before the next render both take effect. The callback keeps its identity as long
  // as `form` does.
  const changeItems: ChangeItems = useCallback(
    (update) => form.setState((current) => ({ items: update(current.items) })),
    [form],
  );

  // Holds the rounded offset, not the exact one. With a step of 300, an offset of 140 gives 0 and
  // 160 gives 300, and setting the same number again causes no further render of the form.
  const [scrolled, setScrolled] = useState(0);
  const countQuestion = useCountQuestion();
  const { save, isSubmitting, mayBeRecorded, conflict } = useDocumentSave({
    form,
    draft,
    branch,
    countStart,
    // Must stay an arrow function. `exit` is declared further down, so reading `exit.finish` here
    // directly would throw during the render; when a save ends, `exit` has its value.
    finish: (then) => exit.finish(then),
    onSave,
    // The form becomes a new document only inside the callback, so the state of the given-up count
    // stays in place until the dialog runs it.
    onCountGivenUp: () => countQuestion.ask("renew", () => form.setState(AS_NEW_DOCUMENT)),
  });
  /**
   * Changes the type or branch. If that starts or ends a count, asks the user first. Ending a count removes its lines,
   * so that the counted quantities do not end up in another document.
   */
  const change = (next: Parameters<typeof questionBefore>[1], carryOut: () => string | null) => {
    // Worked out from the rendered document before `carryOut` changes the store. The same answer
    // is used again below to decide whether the lines are removed.
    const question = questionBefore(document, next);
    countQuestion.ask(question, async () => {
      // Comes before `carryOut`, so that the store never holds the new type or branch together
      // with the counted lines.
      if (question === "end") form.setState({ items: [] });
      // `carryOut` runs first, as the argument: it changes the form at once and returns the id of
      // the document to give up, or null. The form therefore shows the new choice while the
      // service is still answering. A result means that the document was already recorded and
      // could not be dropped, which the user is told.
      const recorded = await countStart.giveUp(carryOut());
      if (recorded) {
        Toast.show({
          type: "warning",
          text1: "این سند پیش‌تر ثبت شده است",
          text2: "کنار گذاشته نشد؛ آن را در فهرست اسناد انبار ببینید.",
        });
      }
    });
  };
  // Covers both the form's own submission and the caller's request, so there is no gap between
  // them in which the user could edit, save again or close.
  const isBusy = isSubmitting || isSaving;
  const exit = useFormExit({
    // A count that has started stays open on the service until it is saved or cancelled, so ask before leaving.
    isUnsaved: isChanged || document.countStartedAt !== null,
    isBusy,
    words: {
      description: mayBeRecorded
        ? "شاید این سند ثبت شده باشد؛ پیش از ثبت دوباره، فهرست اسناد انبار را ببینید. خارج می‌شوید؟"
        : "آیا می‌خواهید بدون ذخیره خارج شوید؟ تغییرات ذخیره‌نشده از بین خواهد رفت.",
    },
    // Neither call is awaited, so leaving the screen does not wait for storage or for the service.
    // The count is given up only for the type COUNT, and the id is undefined if the document has
    // no ids yet.
    onDiscard: () => {
      void draft.discard();
      if (documentType === "COUNT") void countStart.giveUp(document.stockIds?.document);
    },
    fallback: STOCK_SECTION,
  });

  // Shared by the line list and the sticky bar, so both entrances apply the same branch check. If
  // `require` returns null, the picker stays closed.
  const openPicker = () => {
    Keyboard.dismiss();
    // A branch is needed first, because lines show its stock, and the first line of a count starts the count there.
    if (branch.require() !== null) setIsPicking(true);
  };

  const title = mode === "create" ? "سند انبار جدید" : "ویرایش سند انبار";
  return (
    <View className="flex-1 bg-background">
      <Stack.Screen options={{ title }} />
      <FormPageHeader
        title={title}
        secondaryAction={
          <MobileScreenHeaderCloseAction
            accessibilityLabel="بستن فرم سند انبار"
            disabled={isBusy}
            onPress={exit.close}
          />
        }
        primaryAction={
          <MobileScreenHeaderPrimaryAction
            label={documentType === "GOODS_RECEIPT" ? "ذخیره" : "ثبت"}
            accessibilityLabel="ذخیره سند انبار"
            disabled={isBusy || !isHydrated || isLoading}
            loading={isBusy}
            onPress={() => void save()}
          />
        }
      />
      {!isHydrated || isLoading ? (
        <ListLoading text="در حال آماده‌سازی سند..." />
      ) : (
        <>
          <KeyboardAwareScrollView
            onScroll={({ nativeEvent }) =>
              setScrolled(SCROLL_STEP * Math.round(nativeEvent.contentOffset.y / SCROLL_STEP))
            }
            scrollEventThrottle={50}
            bottomOffset={24}
            keyboardShouldPersistTaps="handled"
            // Block input during a save, because the form closes afterwards, and the input would be lost.
            pointerEvents={isBusy ? "none" : "auto"}
            contentContainerStyle={FORM_PADDING}
          >
            <DocumentTypeCard
              type={documentType}
              types={props.types}
              onChange={
                mode === "create"
                  ? (type) => change({ documentType: type }, () => chooseType(form, type))
                  : undefined
              }
            />
            <FormCard>
              <BranchFields
                branch={branch}
                document={document}
                onBranchChange={(id) => change({ branchId: id }, () => chooseBranch(form, id, true))}
                onTargetChange={(targetBranchId) => form.setState({ targetBranchId })}
                onCreateBranch={() => router.push("/branch")}
              />
              {documentType === "GOODS_RECEIPT" ? (
                <View className="gap-1.5">
                  <FieldLabel rootClassName="self-end">تامین‌کننده *</FieldLabel>
                  <SupplierPickerSheet
                    value={document.supplierPartyId}
                    onChange={(supplierPartyId) =>
                      form.setState({ supplierPartyId, legacySupplierNumber: null })
                    }
                  />
                </View>
              ) : null}
              <FormField
                label="توضیحات"
                required={documentType === "ADJUSTMENT_IN" || documentType === "ADJUSTMENT_OUT"}
                placeholder={
                  documentType === "GOODS_RECEIPT" ? "مثلاً شمارهٔ فاکتور تامین‌کننده" : "مثلاً دلیل این سند"
                }
                value={document.description}
                onChangeText={(description) => form.setState({ description })}
                editable={!isDescriptionFixed}
                hint={
                  isDescriptionFixed ? "توضیحات با شروع شمارش ثبت شده است و دیگر تغییر نمی‌کند." : undefined
                }
                multiline
              />
            </FormCard>
            {isDescriptionFixed || countStart.failure ? (
              <CountNotice
                startedAt={document.countStartedAt}
                failure={countStart.failure}
                onRetry={countStart.retry}
              />
            ) : null}
            <DocumentLines
              items={items}
              mode={lineMode}
              hasTargets={documentType === "RECLASS"}
              isOpening={documentType === "OPENING"}
              scrolled={scrolled}
              onChange={changeItems}
              onAdd={openPicker}
            />
          </KeyboardAwareScrollView>
          <InventoryDocumentStickyBar
            itemCount={items.length}
            totalQuantity={totals.quantity}
            purchaseTotal={totals.money}
            formatPrice={(amount) => formatPrice(amount, null, { fallback: NONE })}
            disabled={isBusy}
            onAdd={openPicker}
          />
        </>
      )}
      <ProductPickerModal
        visible={isPicking}
        onClose={() => setIsPicking(false)}
        branchId={document.branchId}
        items={items}
        onItemsChange={changeItems}
        isAdjustment={lineMode.counted}
        requiresUnitPrice={hasPrices}
        unitPriceLabel={lineMode.unitCostLabel}
        resolveDefaultUnitPrice={lineMode.counted ? NO_PRICE : undefined}
      />
      <ConflictDialog
        conflict={conflict}
        onNewDocument={() => {
          // Has to come before `save()`. The store changes at once, so the save starts from the
          // new document's state and not from the one that caused the conflict.
          form.setState(AS_NEW_DOCUMENT);
          void save();
        }}
      />
      {countQuestion.dialog}
      {exit.question}
    </View>
  );
}

/** The scroll position is rounded to a multiple of this, in points, so that the form rerenders less often. */
const SCROLL_STEP = 300;
const FORM_PADDING = { padding: 16, gap: 16 };
