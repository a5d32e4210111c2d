import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import { useEffect, useState } from "react";
import { Keyboard, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { UnitType } from "@/domain/catalog/unit-labels";
import { useMoneyDisplay } from "@/money/money-display";
import { useBranches } from "@/records/branches/api";
import { AlertLine } from "@/ui/alert-line";
import { AppButton } from "@/ui/app-button";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { AppSheet, SheetBody } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { DOUBLE_TAP_MS } from "@/ui/use-double-tap-guard";
import type { ManufacturerInventoryState } from "../product-form/manufacturer-inventory-notice";
import { useInvalidFields } from "../product-form/use-invalid-fields";
import { isDeactivated, type VariantDraft } from "../product-form/variant-drafts";
import type { VariantImage } from "./editor-images";
import {
  applyBatch,
  applyPreset,
  buildCombinations,
  type ManagedProduct,
  type ManagerOutcome,
  type ManagerQuestion,
  type ManagerState,
  openManager,
  removeVariant,
  reopenManager,
  saveVariants,
  type VariantSave,
  withVariant,
} from "./manager";
import { ManagerStepper } from "./manager-stepper";
import { PresetPicker } from "./preset-picker";
import { getVariantSelectionCount } from "./selection";
import { validateEditedVariant } from "./validate-variants";
import { VariantAttributeChips } from "./variant-attribute-chips";
import { VariantBatchPriceSheet } from "./variant-batch-price-sheet";
import { VariantEditorSheet } from "./variant-editor-sheet";
import { VariantPricingCard } from "./variant-pricing-card";
import { VariantSavePresetSheet } from "./variant-save-preset-sheet";

export type VariantManagerSheetProps = ManagedProduct & {
  isOpen: boolean;
  productName: string;
  categoryIds?: number[];
  manufacturerInventoryState?: ManufacturerInventoryState;
  onOpenManufacturerInventorySettings?: () => void;
  onRetryManufacturerInventory?: () => void;
  availableImages: VariantImage[];
  unitLabel?: string;
  unitType?: UnitType;
  baseUnitLabel?: string;
  onClose: () => void;
  onSave: (variants: VariantDraft[], options?: VariantSave["options"]) => void;
  onApplyPreset: (presetId: number, currencyId?: number) => void;
  onDetachPreset: (currencyId?: number, options?: { replacedPreset: true }) => void;
};

type Overlay = "editor" | "batch" | "preset";

/** Edits a product's variants, their prices and their stock. The form gets the changes when the sheet is saved. */
export function VariantManagerSheet(props: VariantManagerSheetProps) {
  const { isOpen, fieldAccess, allowInfiniteInventory, productId, unitLabel, unitType, onClose } = props;
  const [wasOpen, setWasOpen] = useState(false);
  const [state, setState] = useState<ManagerState>(() => openManager(props));
  /** The product as it was when the sheet was closed with unsaved changes; undefined if there were none. */
  const [before, setBefore] = useState<ManagedProduct>();
  const [question, setQuestion] = useState<ManagerQuestion>();
  const [isAsking, setIsAsking] = useState(false);
  const [overlay, setOverlay] = useState<Overlay>();
  const [edited, setEdited] = useState<VariantDraft>();
  const [batchNumber, setBatchNumber] = useState(0);
  /** True just after the button "ساخت" has become "ثبت", so that a double tap on "ساخت" does not press "ثبت" too. */
  const [ignoresTaps, setIgnoresTaps] = useState(false);
  useEffect(() => {
    if (!ignoresTaps) return;
    const timer = setTimeout(() => setIgnoresTaps(false), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, [ignoresTaps]);
  const [isNoticeDismissed, setIsNoticeDismissed] = useState(false);
  const { data: branches = [] } = useBranches();
  const { resolve, labelOf } = useMoneyDisplay();
  const invalidMoney = useInvalidFields();
  /** Tracks the text fields in which the user has typed a new attribute key or value, but not added it yet. */
  const unfinished = useInvalidFields();

  if (isOpen !== wasOpen) {
    setWasOpen(isOpen);
    if (isOpen) {
      setState(before ? reopenManager(state, before, props) : openManager(props));
      setIsAsking(false);
      setOverlay(undefined);
      setEdited(undefined);
      setIsNoticeDismissed(false);
    }
  }

  const { variants, dimensions, step, preset, isDetached } = state;
  const isChoosing = step === "selection";
  const combinationCount = getVariantSelectionCount(dimensions);
  const currencyCodeOf = (currencyId?: number) => resolve(currencyId ?? state.currencyId).code;
  const change = (changes: Partial<ManagerState>) => setState((held) => ({ ...held, ...changes }));
  const takeVariant = (variant: VariantDraft) =>
    setState((held) => ({ ...held, variants: withVariant(held.variants, variant) }));

  const finish = ({ variants: saved, options, detach, apply }: VariantSave) => {
    if (detach) props.onDetachPreset(detach.currencyId, detach.options);
    else if (apply) props.onApplyPreset(apply.presetId, apply.currencyId);
    props.onSave(saved, options);
    setBefore(undefined);
    close();
  };
  const settle = (outcome: ManagerOutcome) => {
    Keyboard.dismiss();
    if ("question" in outcome) {
      setQuestion(outcome.question);
      setIsAsking(true);
    } else if ("save" in outcome) finish(outcome.save);
    else {
      if (outcome.state.step !== step) setIgnoresTaps(true);
      setState(outcome.state);
    }
  };
  const close = () => {
    Keyboard.dismiss();
    onClose();
  };
  const hide = (shown: Overlay) => setOverlay((held) => (held === shown ? undefined : held));
  const edit = (variant: VariantDraft) => {
    setEdited(variant);
    setOverlay("editor");
  };
  const build = () => settle(buildCombinations(state, props));
  const isChanged = variants !== props.variants || dimensions !== state.builtFrom || isDetached;
  const mayDetach =
    !isDetached && fieldAccess.price && (preset !== undefined || Boolean(props.linkedPresetId));

  return (
    <>
      <AppSheet
        isOpen={isOpen}
        onClose={() => {
          setBefore(isChanged ? props : undefined);
          close();
        }}
        closesByDrag={!isChanged}
        closesByBackdrop={!isChanged}
        title="تنوع‌ها"
        scrolls={false}
        isTall
        primaryLabel={isChoosing ? "ساخت" : "ثبت"}
        primaryAccessibilityLabel={isChoosing ? "ساخت ترکیب‌ها" : "ثبت تنوع‌ها"}
        primaryDisabled={
          isChoosing ? combinationCount === 0 || unfinished.blocked : ignoresTaps || invalidMoney.blocked
        }
        onPrimaryPress={isChoosing ? build : () => settle(saveVariants(state, props, branches))}
      >
        <ManagerStepper
          step={step}
          hasCards={variants.length > 0 || combinationCount > 0}
          onPressSelection={() => change({ step: "selection" })}
          onPressCards={() => {
            if (!isChoosing || unfinished.blocked) return;
            if (dimensions !== state.builtFrom && combinationCount > 0) build();
            else change({ step: "cards" });
          }}
        />
        {state.error ? <AlertLine className="px-5 pb-2" text={state.error} /> : null}
        {isChoosing ? (
          <SheetBody>
            <PresetPicker
              chosen={isDetached ? undefined : preset}
              onPick={(picked) => settle(applyPreset(state, props, picked))}
            />
            <VariantAttributeChips
              dimensions={dimensions}
              onChange={(next) => change({ dimensions: next })}
              onTypingChange={unfinished.report}
            />
          </SheetBody>
        ) : (
          <CardList
            variants={variants}
            header={
              <View className="gap-2">
                {preset && !isDetached ? (
                  <Text className="text-[13px] text-muted-foreground">الگوی {preset.name}</Text>
                ) : null}
                <View className="flex-row-reverse gap-2">
                  {variants.length > 1 ? (
                    <AppButton
                      variant="secondary"
                      className="flex-1"
                      label="اعمال گروهی"
                      onPress={() => {
                        setBatchNumber(batchNumber + 1);
                        setOverlay("batch");
                      }}
                    />
                  ) : null}
                  {variants.length > 0 ? (
                    <AppButton
                      variant="secondary"
                      className="flex-1"
                      label="ذخیره به‌عنوان الگو"
                      onPress={() => setOverlay("preset")}
                    />
                  ) : null}
                </View>
                {mayDetach ? (
                  <TextLink label="جداسازی از الگو" onPress={() => change({ isDetached: true })} />
                ) : null}
              </View>
            }
            renderVariant={(variant) => (
              <VariantPricingCard
                variant={variant}
                currencyCode={currencyCodeOf(variant.currencyId)}
                onMoneyInvalidChange={invalidMoney.reporter(variant.localId)}
                unitLabel={unitLabel}
                unitType={unitType}
                allowInfiniteInventory={allowInfiniteInventory}
                fieldAccess={fieldAccess}
                onChange={takeVariant}
                onEdit={() => edit(variant)}
                onDelete={() => settle(removeVariant(state, variant))}
              />
            )}
          />
        )}
      </AppSheet>

      {edited ? (
        <VariantEditorSheet
          isOpen={isOpen && overlay === "editor"}
          variant={edited}
          availableImages={props.availableImages}
          currencyCode={currencyCodeOf(edited.currencyId)}
          productId={productId}
          unitLabel={unitLabel}
          unitType={unitType}
          baseUnitLabel={props.baseUnitLabel}
          allowInfiniteInventory={allowInfiniteInventory}
          manufacturerInventoryState={
            props.manufacturerInventoryState ?? (allowInfiniteInventory ? "enabled" : "disabled")
          }
          manufacturerInventoryNoticeDismissed={isNoticeDismissed}
          onOpenManufacturerInventorySettings={props.onOpenManufacturerInventorySettings}
          onRetryManufacturerInventory={props.onRetryManufacturerInventory}
          onDismissManufacturerInventoryNotice={() => setIsNoticeDismissed(true)}
          validateBeforeSave={(variant) => validateEditedVariant(variants, variant)}
          fieldAccess={fieldAccess}
          onClose={() => hide("editor")}
          onSave={(variant) => {
            takeVariant(variant);
            hide("editor");
          }}
        />
      ) : null}
      <VariantBatchPriceSheet
        key={`batch-${batchNumber}`}
        isOpen={isOpen && overlay === "batch"}
        variants={variants}
        currencyCode={currencyCodeOf()}
        allowInfiniteInventory={allowInfiniteInventory}
        fieldAccess={fieldAccess}
        onClose={() => hide("batch")}
        onApply={(batch) => setState((held) => applyBatch(held, batch, currencyCodeOf))}
      />
      <VariantSavePresetSheet
        key={`preset-${productId ?? "new"}`}
        isOpen={isOpen && overlay === "preset"}
        variants={variants.filter((variant) => !isDeactivated(variant))}
        productName={props.productName}
        categoryIds={props.categoryIds}
        currencyId={state.currencyId}
        currencyLabel={labelOf(currencyCodeOf())}
        fieldAccess={fieldAccess}
        onClose={() => hide("preset")}
      />
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title={question?.title ?? ""}
        description={question?.description}
        confirmLabel={question?.confirmLabel}
        cancelLabel="انصراف"
        confirmTone="danger"
        dismissible={false}
        onConfirm={() => question && settle(question.outcome)}
      />
    </>
  );
}

type CardListProps = {
  variants: VariantDraft[];
  header: React.ReactElement;
  renderVariant: (variant: VariantDraft) => React.ReactElement;
};

function CardList({ variants, header, renderVariant }: CardListProps) {
  const bottomInset = useSafeAreaInsets().bottom;
  return (
    <BottomSheetFlatList
      data={variants}
      keyExtractor={(variant: VariantDraft) => variant.localId}
      renderItem={({ item }: { item: VariantDraft }) => renderVariant(item)}
      ListHeaderComponent={header}
      ListEmptyComponent={
        <Text className="py-8 text-center text-muted-foreground">تنوعی انتخاب نشده است.</Text>
      }
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={{ paddingHorizontal: 16, gap: 12, paddingBottom: bottomInset + 16 }}
    />
  );
}
