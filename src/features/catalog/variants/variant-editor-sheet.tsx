import { useRef, useState } from "react";
import { Keyboard } from "react-native";
import { useBusinessId } from "@/core/session/business-store";
import type { UnitType } from "@/domain/catalog/unit-labels";
import { useOperationalBranch } from "@/records/branches/use-operational-branch";
import { AlertLine } from "@/ui/alert-line";
import { AppSheet, SheetBody } from "@/ui/sheet/app-sheet";
import { Toast } from "@/ui/toast";
import { FULL_PRODUCT_FIELD_ACCESS, type ProductFieldAccess } from "../product-form/field-access";
import {
  ManufacturerInventoryModuleNotice,
  type ManufacturerInventoryState,
} from "../product-form/manufacturer-inventory-notice";
import type { MinStockHandle } from "../product-form/min-stock-field";
import { useInvalidFields } from "../product-form/use-invalid-fields";
import type { VariantDraft } from "../product-form/variant-drafts";
import { EditorBarcode } from "./editor-barcode";
import { type EditorForm, editedVariant, identityProblem, openEditorForm } from "./editor-form";
import { EditorIdentity } from "./editor-identity";
import { EditorImages, type VariantImage } from "./editor-images";
import { EditorPrice } from "./editor-price";
import { EditorSection } from "./editor-section";
import { EditorStock } from "./editor-stock";
import { SaleKindSelector } from "./sale-kind-selector";
import { findStockProblem } from "./stock-problem";
import { SwitchRow } from "./switch-row";

type VariantEditorSheetProps = {
  isOpen: boolean;
  /** The variant to edit. If undefined, the sheet creates a new one. */
  variant?: VariantDraft;
  availableImages: VariantImage[];
  currencyCode: string;
  productId?: number;
  unitLabel?: string;
  unitType?: UnitType;
  baseUnitLabel?: string;
  allowInfiniteInventory?: boolean;
  manufacturerInventoryState?: ManufacturerInventoryState;
  manufacturerInventoryNoticeDismissed?: boolean;
  onOpenManufacturerInventorySettings?: () => void;
  onRetryManufacturerInventory?: () => void;
  onDismissManufacturerInventoryNotice?: () => void;
  /** Returns an error text if the variant must not be saved. */
  validateBeforeSave?: (variant: VariantDraft) => string | undefined;
  fieldAccess?: ProductFieldAccess;
  onClose: () => void;
  onSave: (variant: VariantDraft) => void;
};

/**
 * Edits one variant. `onSave` gets the changes; only the minimum stock, and new attribute keys and values, are sent to
 * the server directly.
 */
export function VariantEditorSheet({
  isOpen,
  variant,
  availableImages,
  currencyCode,
  productId,
  unitLabel,
  unitType,
  baseUnitLabel,
  allowInfiniteInventory = false,
  manufacturerInventoryState = "enabled",
  manufacturerInventoryNoticeDismissed = false,
  onOpenManufacturerInventorySettings = () => {},
  onRetryManufacturerInventory = () => {},
  onDismissManufacturerInventoryNotice,
  validateBeforeSave,
  fieldAccess = FULL_PRODUCT_FIELD_ACCESS,
  onClose,
  onSave,
}: VariantEditorSheetProps) {
  const businessId = useBusinessId();
  const [loaded, setLoaded] = useState<{ variant?: VariantDraft; businessId: string | null }>();
  const [form, setForm] = useState(() => openEditorForm(variant));
  const [message, setMessage] = useState("");
  const invalidMoney = useInvalidFields();
  const branch = useOperationalBranch(form.branchId);
  const isReadOnly = variant?.readOnly === true;

  // If the sheet is reopened for the same variant, it keeps what was typed.
  if (isOpen && !(loaded && loaded.variant === variant && loaded.businessId === businessId)) {
    setLoaded({ variant, businessId });
    setForm(openEditorForm(variant));
    setMessage("");
  }

  const change = (changes: Partial<EditorForm>) => setForm((held) => ({ ...held, ...changes }));
  const close = () => {
    Keyboard.dismiss();
    onClose();
  };
  const minStock = useRef<MinStockHandle>(null);
  const save = async () => {
    if (isReadOnly || !isOpen || invalidMoney.blocked) return;
    const incomplete = identityProblem(form);
    if (incomplete) {
      Toast.show({ type: "error", text1: "خطا", text2: incomplete });
      return;
    }
    const edited = editedVariant(form, variant, branch.branchId);
    const problem = findStockProblem([edited], branch.branches) ?? validateBeforeSave?.(edited);
    setMessage(problem ?? "");
    if (problem || (await minStock.current?.save()) === false) return;
    Keyboard.dismiss();
    setLoaded(undefined);
    onSave(edited);
  };

  return (
    <AppSheet
      isOpen={isOpen}
      onClose={close}
      title={variant ? "جزئیات تنوع" : "تنوع جدید"}
      primaryLabel={isReadOnly ? undefined : "ثبت"}
      primaryAccessibilityLabel="ثبت تنوع"
      primaryDisabled={invalidMoney.blocked}
      onPrimaryPress={save}
      scrolls={false}
    >
      {message ? <AlertLine className="px-5 py-2" text={message} /> : null}
      <SheetBody>
        <EditorIdentity form={form} onChange={change} disabled={isReadOnly} />
        <EditorPrice
          form={form}
          onChange={change}
          currencyCode={currencyCode}
          fieldAccess={fieldAccess}
          isReadOnly={isReadOnly}
          reporter={invalidMoney.reporter}
        />
        <EditorSection title="موجودی">
          {manufacturerInventoryNoticeDismissed ? null : (
            <ManufacturerInventoryModuleNotice
              state={manufacturerInventoryState}
              onOpenSettings={onOpenManufacturerInventorySettings}
              onRetry={onRetryManufacturerInventory}
              onDismiss={onDismissManufacturerInventoryNotice}
            />
          )}
          <EditorStock
            minStockRef={minStock}
            form={form}
            onChange={(next) => setForm((held) => ({ ...held, ...next(held) }))}
            branch={branch}
            productId={productId}
            variantId={variant?.id}
            isReadOnly={isReadOnly}
            fieldAccess={fieldAccess}
            unitLabel={unitLabel}
            unitType={unitType}
            baseUnitLabel={baseUnitLabel}
            allowInfiniteInventory={allowInfiniteInventory}
          />
        </EditorSection>
        <EditorSection title="فروش">
          <SwitchRow
            label="فعال"
            accessibilityLabel="تنوع فعال"
            disabled={isReadOnly}
            isOn={form.active}
            onChange={(active) => change({ active })}
          />
          <SaleKindSelector
            value={form.saleKind}
            disabled={isReadOnly}
            onValueChange={(saleKind) => change({ saleKind })}
          />
        </EditorSection>
        <EditorBarcode
          value={form.barcode}
          onChange={(barcode) => change({ barcode })}
          disabled={isReadOnly}
          isNew={isOpen && !variant}
        />
        {availableImages.length > 0 ? (
          <EditorSection title="تصویرهای این تنوع">
            <EditorImages
              images={availableImages}
              chosenIds={form.imageAssetIds}
              onChange={(imageAssetIds) => change({ imageAssetIds })}
              disabled={isReadOnly}
            />
          </EditorSection>
        ) : null}
      </SheetBody>
    </AppSheet>
  );
}
