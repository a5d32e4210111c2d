import { type Ref, useEffect, useImperativeHandle, useLayoutEffect, useRef, useState } from "react";
import { Keyboard, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { usePermissions } from "@/core/access/permission-checks";
import { looksLikeTypedCode } from "@/domain/catalog/scanned-code";
import { cn } from "@/ui/cn";
import { CodeSearchField } from "@/ui/form/code-search-field";
import { closeKeyboard, handScanner } from "@/ui/form/hand-scanner";
import { haptic } from "@/ui/haptic";
import { type SaleTab, SaleTabSwitch } from "@/ui/sale-tab-switch";
import { SecondTapCover } from "@/ui/second-tap-cover";
import { useKeyboardHeight } from "@/ui/use-keyboard-height";
import { QuantityPromptSheet, type QuantityPromptTarget } from "../lines/quantity-prompt-sheet";
import type { VariantSearchHit } from "../variant-search";
import { CameraStrip } from "./camera-strip";
import { RecentScanCard, ScannedPreviewCard } from "./floating-cards";
import { imageUrlOf, type ProductPickerRow, variantTitleOf } from "./picked-variant";
import { CAMERA_OFF, type PickerCamera, PickerHeader } from "./picker-header";
import type { ProductPickerModalProps } from "./product-picker-modal";
import { ProductsTab } from "./products-tab";
import { QuickCreateSheet } from "./quick-create-sheet";
import { isProductPickerRequestCurrent, type ProductPickerRequestScope } from "./request-scope";
import { SelectedTab } from "./selected-tab";
import { PickerSummary } from "./summary";
import { usePickerLines } from "./use-picker-lines";
import { usePickerScanner } from "./use-picker-scanner";
import { useQuickCreate } from "./use-quick-create";

type Prompt = {
  target: QuantityPromptTarget;
  variant: VariantSearchHit | null;
  /** The index of the line whose quantity and price will be replaced; null if the variant has no line yet. */
  lineIndex: number | null;
};

type OpenPickerProps = ProductPickerModalProps & {
  generation: number;
  /** The picker sets this ref to its back button handler, which closes the open sheet or, without one, the picker. */
  goBack: Ref<() => void>;
};

export function OpenPicker(props: OpenPickerProps) {
  const { visible, generation, onClose, items, isAdjustment, requiresUnitPrice, unitPriceLabel } = props;
  const branchId = props.branchId && props.branchId > 0 ? props.branchId : null;
  const { unknown, can } = usePermissions();
  const canCreate = unknown || can("products.create");
  const keyboardInset = useKeyboardHeight();
  const bottomInset = useSafeAreaInsets().bottom;

  const [tab, setTab] = useState<SaleTab>("catalog");
  const [searchText, setSearchText] = useState("");
  const [prompt, setPrompt] = useState<Prompt | null>(null);
  const [creation, setCreation] = useState<{ name: string; barcode: string } | null>(null);
  const [camera, setCamera] = useState(CAMERA_OFF);
  const [hasTorch, setHasTorch] = useState(false);

  const scope: ProductPickerRequestScope = { generation, branchId };
  const isCurrent = useCurrentScope(visible, scope);
  const defaultUnitPriceOf = (variant: VariantSearchHit) => props.resolveDefaultUnitPrice?.(variant) ?? "";
  const lines = usePickerLines({
    branchId,
    items,
    onItemsChange: props.onItemsChange,
    requiresUnitPrice,
    defaultUnitPriceOf,
    isNoticeInWay: keyboardInset > 0 && (tab !== "catalog" || searchText !== ""),
  });
  // Hide the camera while the keyboard is open. Otherwise, there is no room for the search results.
  const isCameraShown = camera.isOpen && keyboardInset === 0;
  const isCovered = prompt !== null || creation !== null;
  const isCameraActive = visible && !isCovered && keyboardInset === 0;
  const lastCode = useRef<string | null>(null);
  const scanner = usePickerScanner({
    isBlocked: !isCameraActive,
    scope,
    isCurrent,
    onFound: (variant, typedCode) => {
      lines.add(variant);
      // Keep text that was typed after this code, because it may be the beginning of the next code.
      if (typedCode === null || typedCode === lastCode.current) setSearchText("");
    },
  });
  const quickCreate = useQuickCreate({
    isAdjustment,
    scope,
    isCurrent,
    onCreated: (variant, typed) => {
      lines.add(variant, typed);
      scanner.hideUnknown();
      setSearchText("");
      setCreation(null);
    },
    onNotFound: (text) => {
      setSearchText(text);
      setCreation(null);
    },
  });

  const changeCamera = (next: PickerCamera) => {
    // An open keyboard pauses the camera.
    if (next.isOpen) closeKeyboard();
    setCamera(next);
  };
  const showTab = (next: SaleTab) => {
    if (next === "cart") scanner.hideUnknown();
    setTab(next);
  };
  const ask = ({ variant, placed, ...row }: Extract<ProductPickerRow, { kind: "product" }>) => {
    haptic.selection();
    const shown = variant
      ? {
          variantId: variant.id,
          productName: variant.product.name,
          variantTitle: variantTitleOf(variant),
          imageUrl: imageUrlOf(variant),
          branchInventoryQuantity: row.inventoryQuantity,
          defaultUnitPrice: defaultUnitPriceOf(variant),
        }
      : { ...row, branchInventoryQuantity: row.inventoryQuantity, defaultUnitPrice: "" };
    const existing = placed ? { value: placed.line.value, unitPrice: placed.line.unitPrice } : undefined;
    setPrompt({ variant, lineIndex: placed?.index ?? null, target: { ...shown, existing } });
  };
  const startCreation = (start: { name: string; barcode: string }) => {
    Keyboard.dismiss();
    scanner.hideUnknown();
    setCreation(start);
  };

  const endCreation = () => {
    if (!quickCreate.isCreating) setCreation(null);
  };
  useImperativeHandle(props.goBack, () => () => {
    if (prompt) setPrompt(null);
    else if (creation) endCreation();
    else onClose();
  });

  return (
    <View className="flex-1 bg-background">
      <PickerHeader
        camera={{ ...camera, isOpen: isCameraShown }}
        onCameraChange={changeCamera}
        hasTorch={hasTorch}
        onClose={onClose}
      />
      {camera.isOpen ? (
        // Hide the camera instead of unmounting it: after a restart, it would scan the product in front of it again.
        <View className={cn("overflow-hidden", !isCameraShown && "h-0")}>
          <CameraStrip
            isActive={isCameraActive}
            torch={camera.torch}
            flash={scanner.flash}
            onRead={scanner.takeRead}
            onPermission={setHasTorch}
          />
        </View>
      ) : null}
      <View className="px-4 pt-3 pb-1">
        <SaleTabSwitch
          value={tab}
          onChange={showTab}
          cartCount={items.length}
          labels={{ cart: "انتخاب‌شده" }}
        />
      </View>
      <View className="flex-1" style={{ marginBottom: isCovered ? 0 : keyboardInset }}>
        {tab === "catalog" || handScanner.isUsed ? (
          <CodeSearchField
            codes={{
              take: scanner.takeTyped,
              isBusy: scanner.isBusy,
              last: lastCode,
              isFree: !isCovered && !camera.isOpen,
              onWords: () => setTab("catalog"),
            }}
            value={searchText}
            onChangeText={setSearchText}
            onFocus={scanner.hideUnknown}
            selectTextOnFocus
            placeholder="جستجو با بارکد، نام یا SKU..."
            accessibilityLabel="جستجوی کالا با بارکد، نام یا SKU"
            autoCorrect={false}
            autoCapitalize="none"
            className="mx-4 mt-2"
          />
        ) : null}
        {tab === "catalog" ? (
          <ProductsTab
            enabled={visible}
            branchId={branchId}
            items={items}
            searchText={searchText}
            onPick={ask}
            isCreating={quickCreate.isCreating}
            onCreate={
              canCreate
                ? () => {
                    const text = searchText.trim();
                    startCreation(
                      looksLikeTypedCode(text) ? { name: "", barcode: text } : { name: text, barcode: "" },
                    );
                  }
                : undefined
            }
          />
        ) : (
          <SelectedTab
            items={items}
            onChange={lines.change}
            isAdjustment={isAdjustment}
            requiresUnitPrice={requiresUnitPrice}
            unitPriceLabel={unitPriceLabel}
            onShowProducts={() => showTab("catalog")}
          />
        )}
        <View pointerEvents="box-none" className="absolute inset-x-4 bottom-3 gap-2">
          {scanner.unknownCode !== null ? (
            <ScannedPreviewCard
              code={scanner.unknownCode}
              isCreating={quickCreate.isCreating}
              onCreate={canCreate ? (barcode) => startCreation({ name: "", barcode }) : undefined}
            />
          ) : lines.recent ? (
            <RecentScanCard record={lines.recent} isAdjustment={isAdjustment} onUndo={lines.undo} />
          ) : null}
        </View>
      </View>
      {keyboardInset === 0 ? (
        <PickerSummary
          items={items}
          isAdjustment={isAdjustment}
          requiresUnitPrice={requiresUnitPrice}
          isBusy={scanner.isBusy}
          onConfirm={onClose}
        />
      ) : null}
      {creation ? (
        <QuickCreateSheet
          start={creation}
          isAdjustment={isAdjustment}
          requiresUnitPrice={requiresUnitPrice}
          unitPriceLabel={unitPriceLabel}
          isCreating={quickCreate.isCreating}
          keyboardInset={keyboardInset}
          bottomInset={bottomInset}
          onClose={endCreation}
          onSubmit={(product) => void quickCreate.create(product)}
        />
      ) : null}
      {prompt ? (
        <QuantityPromptSheet
          key={prompt.target.variantId}
          target={prompt.target}
          isAdjustment={isAdjustment}
          requiresUnitPrice={requiresUnitPrice}
          unitPriceLabel={unitPriceLabel}
          keyboardInset={keyboardInset}
          bottomInset={bottomInset}
          onCancel={() => setPrompt(null)}
          onConfirm={(typed) => {
            const { lineIndex, variant, target } = prompt;
            if (lineIndex !== null) lines.replace(lineIndex, target.variantId, typed);
            else if (variant) lines.add(variant, typed);
            setPrompt(null);
            scanner.hideUnknown();
            // Clear the search text if it is a code. Keep words, which also find the product's other sizes and colours.
            if (looksLikeTypedCode(searchText)) setSearchText("");
          }}
        />
      ) : (
        // Also for a double tap on the search field: the keyboard hides the camera, and products move under the finger.
        <SecondTapCover key={String(isCameraShown)} />
      )}
    </View>
  );
}

/** Returns a function that tells whether a reply still belongs to the current opening of the picker and its branch. */
function useCurrentScope(visible: boolean, scope: ProductPickerRequestScope) {
  const now = useRef({ visible, currentScope: scope });
  useLayoutEffect(() => {
    now.current = { visible, currentScope: scope };
  });
  useEffect(
    () => () => {
      now.current = { ...now.current, visible: false };
    },
    [],
  );
  return (requestScope: ProductPickerRequestScope) =>
    isProductPickerRequestCurrent({ ...now.current, requestScope });
}
