/*
 * Shows a sheet that stores a product's variant combinations as a named preset and can link that
 * preset to the product's categories. Saving first builds a request from the variants and the
 * switches, then passes it on to be created and linked. A preset that was created but not linked
 * is remembered, so the next press sends only the link. This state lives in the component and
 * outlasts closing the sheet for as long as the component stays mounted.
 */
import { useRef, useState } from "react";
import { ActivityIndicator, Keyboard, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { AlertLine } from "@/ui/alert-line";
import { LockedNote } from "@/ui/locked-note";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { Toast } from "@/ui/toast";
import {
  DISCOUNT_LOCKED_NOTE,
  FULL_PRODUCT_FIELD_ACCESS,
  PRICE_LOCKED_NOTE,
  type ProductFieldAccess,
} from "../product-form/field-access";
import type { VariantDraft } from "../product-form/variant-drafts";
import { useBindVariantPreset, useCreateVariantPreset, useVariantPresetAttributeCatalog } from "./api";
import {
  buildVariantPresetInput,
  type PresetBinding,
  type PresetRequest,
  saveVariantPresetDraft,
} from "./save-preset";
import { SwitchRow } from "./switch-row";

type VariantSavePresetSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  variants: VariantDraft[];
  productName?: string;
  categoryIds?: number[];
  currencyId?: number;
  currencyLabel?: string;
  fieldAccess?: ProductFieldAccess;
};

/**
 * Serves as the starting choice and as the reset after a successful save; its shape is also the
 * type of the options.
 */
const FRESH = { savesPrices: true, savesDiscounts: true, bindsCategories: false };

/** Saves a product's combinations, optionally with their prices, as a preset for other products. */
export function VariantSavePresetSheet({
  isOpen,
  onClose,
  variants,
  productName,
  categoryIds = [],
  currencyId,
  currencyLabel,
  fieldAccess = FULL_PRODUCT_FIELD_ACCESS,
}: VariantSavePresetSheetProps) {
  const [name, setName] = useState("");
  // Marks that the name was already filled in for this round. It goes back to false only after a
  // successful save, so closing and reopening the sheet keeps a name the user typed.
  const [isNamed, setIsNamed] = useState(false);
  const [options, setOptions] = useState(FRESH);
  const [isSaving, setIsSaving] = useState(false);
  const [error, setError] = useState("");
  // A preset that was created but not linked to the product's categories yet. The ref has the same value, but without
  // waiting for the next render.
  const [pending, setPending] = useState<PresetBinding>();
  const pendingNow = useRef<PresetBinding>(undefined);
  // A ref and not state, because a second press can come before the render that disables the
  // button.
  const isRunning = useRef(false);
  const { colors } = useTheme();
  const catalogue = useVariantPresetAttributeCatalog();
  const createPreset = useCreateVariantPreset();
  const bindPreset = useBindVariantPreset();

  // Sets state while rendering, which React allows as long as a condition stops it. `isNamed` does
  // that here; without it each render would set the name again and React would give up on the
  // loop.
  if (isOpen && !isNamed) {
    setIsNamed(true);
    setName(productName?.trim() ?? "");
  }
  // Linking hangs on the access to prices: without it the switch is hidden and a chosen link is
  // ignored in the request.
  const mayBind = fieldAccess.price;
  const includePrice = options.savesPrices && fieldAccess.price;
  // Discounts are saved only along with prices. Turning prices off shows this switch as off too,
  // but `savesDiscounts` keeps its value and comes back when prices are turned on again.
  const includeDiscount = includePrice && options.savesDiscounts && fieldAccess.discount;
  // Drops repeats and anything that can't be an id: [3, 3, 0, -1] becomes [3].
  const bindableIds = [...new Set(categoryIds)].filter((id) => Number.isInteger(id) && id > 0);
  // While a link is pending the preset already exists, so its name and options can't change any
  // more; only the link can be tried again.
  const isLocked = isSaving || pending !== undefined;

  // Sets the ref and the state together. `save` and `requestOf` read the ref, the labels and locks
  // read the state, and they would disagree if only one were set.
  const keepPending = (binding: PresetBinding | undefined) => {
    pendingNow.current = binding;
    setPending(binding);
  };
  const close = () => {
    Keyboard.dismiss();
    onClose();
  };

  /** Returns what to send, or an error text that says why nothing can be sent. */
  const requestOf = async (): Promise<PresetRequest | string> => {
    // Comes first so that a retry neither reads the catalogue nor builds the preset again.
    if (pendingNow.current) return { pendingBinding: pendingNow.current };
    const binds = options.bindsCategories && mayBind;
    // Checked before the catalogue is loaded, so a product without usable categories gets its
    // answer without a request.
    if (binds && bindableIds.length === 0) return "این محصول دسته‌ای برای اتصال الگو ندارد";
    const { keys, values } = await catalogue.mutateAsync(variants);
    const built = buildVariantPresetInput({
      name,
      variants,
      keys,
      values,
      currencyId,
      includePrice,
      includeDiscount,
    });
    // An empty list of categories means that the preset is saved without a link.
    return built.input ? { input: built.input, categoryIds: binds ? bindableIds : [] } : built.error;
  };

  const save = async () => {
    if (isRunning.current) return;
    // A pending preset already has its name, so the check applies only to a new one.
    if (!pendingNow.current && !name.trim()) return setError("نام الگو را وارد کنید");
    isRunning.current = true;
    setIsSaving(true);
    setError("");
    Keyboard.dismiss();
    try {
      const request = await requestOf();
      if (typeof request === "string") {
        setError(request);
      } else {
        // Any failure in here lands in the catch below. A binding reported through `onCreated` is
        // not cleared there, so the next press takes up the link instead of starting over.
        await saveVariantPresetDraft({
          request,
          create: createPreset.mutateAsync,
          bind: (binding) => bindPreset.mutateAsync({ ...binding, scope: "CATEGORY", active: true }),
          onCreated: keepPending,
        });
        // Reached only when nothing is left to do. The pending binding, the name mark and the
        // options are all reset, so the next opening starts a new preset.
        keepPending(undefined);
        setIsNamed(false);
        setOptions(FRESH);
        Toast.show({ type: "success", text1: "الگوی تنوع ذخیره شد" });
        close();
      }
    } catch (failure) {
      setError(getUserFacingErrorMessage(failure, "ذخیره الگو انجام نشد؛ دوباره تلاش کنید"));
    }
    // Runs after success, an error text and a failure alike. Leaving it out on one path would
    // block `save` for good.
    isRunning.current = false;
    setIsSaving(false);
  };

  // Merges into the latest options, so two quick switches don't undo each other.
  const choose = (changes: Partial<typeof FRESH>) => setOptions((held) => ({ ...held, ...changes }));
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={close}
      title="ذخیره الگوی تنوع"
      primaryLabel={pending ? "اتصال" : "ذخیره"}
      primaryAccessibilityLabel={pending ? "اتصال الگو به دسته‌ها" : "ذخیره الگو"}
      primaryDisabled={isSaving}
      onPrimaryPress={save}
    >
      <SheetField label="نام الگو">
        <SheetInput
          placeholder="نام الگو"
          value={name}
          onChangeText={setName}
          editable={!isLocked}
          returnKeyType="done"
          onSubmitEditing={save}
        />
      </SheetField>
      <View className="gap-1">
        <SwitchRow
          label={currencyLabel ? `ذخیره قیمت‌ها (${currencyLabel})` : "ذخیره قیمت‌ها"}
          accessibilityLabel="ذخیره قیمت‌ها"
          disabled={isLocked || !fieldAccess.price}
          isOn={includePrice}
          onChange={(savesPrices) => choose({ savesPrices })}
        />
        {fieldAccess.price ? null : <LockedNote text={PRICE_LOCKED_NOTE} />}
        <SwitchRow
          label="ذخیره تخفیف‌ها"
          disabled={isLocked || !includePrice || !fieldAccess.discount}
          isOn={includeDiscount}
          onChange={(savesDiscounts) => choose({ savesDiscounts })}
        />
        {fieldAccess.price && !fieldAccess.discount ? <LockedNote text={DISCOUNT_LOCKED_NOTE} /> : null}
        {mayBind && (bindableIds.length > 0 || pending || options.bindsCategories) ? (
          <SwitchRow
            label="اتصال به دسته‌های این محصول"
            disabled={isLocked}
            isOn={options.bindsCategories}
            onChange={(bindsCategories) => choose({ bindsCategories })}
          />
        ) : null}
      </View>
      {pending ? (
        <Text className="text-[13px] text-muted-foreground">
          الگو ساخته شد؛ اتصال به دسته‌ها کامل نشده است.
        </Text>
      ) : null}
      {isSaving ? <ActivityIndicator accessibilityLabel="در حال ذخیره الگو" color={colors.accent} /> : null}
      {error ? <AlertLine text={error} /> : null}
    </AppSheet>
  );
}
