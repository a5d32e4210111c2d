/*
 * Offers variant presets that match the product's categories, and fills in the variants when one
 * is tapped. The hook asks the server for presets whenever the set of category ids changes, and
 * the component shows the answer as a row of buttons. Suggestions appear only while the product
 * has no variants and no applied preset, so applying one also ends the requests. Closing the card
 * hides the current answer, not later ones.
 */
import Images from "lucide-react-native/icons/images";
import Plus from "lucide-react-native/icons/plus";
import X from "lucide-react-native/icons/x";
import { useEffect, useState } from "react";
import { Pressable, View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { Toast } from "@/ui/toast";
import { useResolveVariantPreset } from "../variants/api";
import { buildVariantItemsFromPreset, getPresetCurrencyId } from "../variants/combinations";
import type { VariantPreset } from "../variants/types";
import { withPreset } from "./form-values";
import type { ProductFormState } from "./use-product-form";

/**
 * One shared array, because lists are compared by reference below: it is the initial value of both
 * `presets` and `dismissed`, and setting it again does not cause another render.
 */
const NO_PRESETS: VariantPreset[] = [];

/** Returns the presets that are linked to the chosen categories. Requests them only while `isWanted` is true. */
function useSuggestedPresets(categoryIds: readonly number[], isWanted: boolean) {
  const { mutateAsync: resolve } = useResolveVariantPreset();
  const [presets, setPresets] = useState(NO_PRESETS);
  // A string lets the effect compare the ids by content. A new array with the same ids, such as
  // [3, 5], still gives "3,5" and causes no second request.
  const ids = categoryIds.join(",");
  useEffect(() => {
    // Keeps the last list; the component hides it by checking `isWanted` itself.
    if (!isWanted) return;
    if (!ids) return setPresets(NO_PRESETS);
    // The cleanup sets this to false, so a slow answer for earlier categories cannot overwrite the
    // list for the current ones, and nothing is set after unmounting.
    let isCurrent = true;
    const take = (found: VariantPreset[]) => {
      if (isCurrent) setPresets(found);
    };
    // A failed request is treated like an empty answer: the suggestion is optional, so no error is
    // shown here.
    resolve({ categoryIds: ids.split(",") }).then(
      (found) => {
        if (!found) return take(NO_PRESETS);
        // The answer holds either several candidates, each wrapping its preset, or a single
        // preset. Both become a plain list.
        take("candidates" in found ? found.candidates.map(({ preset }) => preset) : [found.preset]);
      },
      () => take(NO_PRESETS),
    );
    return () => {
      isCurrent = false;
    };
  }, [ids, isWanted, resolve]);
  return presets;
}

/** Suggests presets from which the user can create the product's variants with one tap. */
export function PresetSuggestions({
  values,
  setValues,
  isInfinite,
}: Pick<ProductFormState, "values" | "setValues" | "isInfinite">) {
  const isWanted = values.variants.length === 0 && values.preset.appliedId === undefined;
  const presets = useSuggestedPresets(values.categoryIds, isWanted);
  // Holds the dismissed list itself, not a flag. Each answer with presets is a new array, so it no
  // longer equals this one and the card appears again.
  const [dismissed, setDismissed] = useState(NO_PRESETS);
  if (!isWanted || presets.length === 0 || dismissed === presets) return null;

  const apply = (preset: VariantPreset) => {
    // Built before anything is changed, so that a preset without combinations leaves the form and
    // the card as they are.
    const variants = buildVariantItemsFromPreset(preset);
    if (variants.length === 0) {
      Toast.show({ type: "info", text1: "الگو خالی است", text2: "این الگو ترکیبی برای ساخت ندارد" });
      return;
    }
    // Builds on the values held at the time of the update. `variants` comes after the spread so
    // that the new list wins, and with infinite stock every new variant is marked as infinite too.
    setValues((held) => ({
      ...withPreset(held, { appliedId: preset.id }, getPresetCurrencyId(preset)),
      variants: isInfinite ? variants.map((one) => ({ ...one, infiniteInventory: true })) : variants,
    }));
    setDismissed(presets);
    Toast.show({
      type: "success",
      text1: "الگو اعمال شد",
      text2: `تنوع‌ها از الگوی «${preset.name}» ساخته شد`,
    });
  };

  const isSingle = presets.length === 1;
  return (
    <View className="gap-3 rounded-xl border border-accent bg-accent-soft p-3">
      <View className="flex-row-reverse items-center gap-2">
        <Icon as={Images} size={ICON_SIZE.sm} color="accentSoftForeground" />
        <Text className="flex-1 text-[13px] text-accent-soft-foreground">
          {isSingle
            ? "می‌توانید تنوع‌های این محصول را از الگو بسازید"
            : "برای دسته‌بندی‌های انتخاب‌شده چند الگو وجود دارد"}
        </Text>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="بستن پیشنهاد الگو"
          hitSlop={8}
          onPress={() => setDismissed(presets)}
        >
          <Icon as={X} size={ICON_SIZE.sm} color="accentSoftForeground" />
        </Pressable>
      </View>
      <View className="flex-row-reverse flex-wrap gap-2">
        {presets.map((preset) => (
          <Pressable
            key={preset.id}
            accessibilityRole="button"
            onPress={() => apply(preset)}
            className="min-h-10 flex-row-reverse items-center gap-1.5 rounded-full bg-accent px-3.5 active:opacity-80"
          >
            <Icon as={Plus} size={ICON_SIZE.xs} color="accentForeground" />
            <Text className="font-medium text-[13px] text-accent-foreground">
              {isSingle ? `اعمال «${preset.name}»` : preset.name}
            </Text>
          </Pressable>
        ))}
      </View>
    </View>
  );
}
