/*
 * Lets the user choose the shop's currency and save the choice. The sheet holds the unsaved choice
 * and reads the current currency from the settings. The option list gets both ids, marks the
 * current and the chosen row, and reports a press back. Saving goes through the sheet's submit
 * helper, and the warning about existing prices appears once the choice differs from the current
 * currency.
 */
import Check from "lucide-react-native/icons/check";
import { useState } from "react";
import { View } from "react-native";
import { type CurrencyRecord, useProductData } from "@/core/product-data-store";
import { isBusinessCurrencyCode } from "@/domain/money/business-currency";
import { faNumber } from "@/domain/text/fa-number";
import {
  useCurrencySettings,
  usePricedVariantCount,
  useUpdateCurrencySettings,
} from "@/money/currency-settings";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { haptic, withSelection } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { SkeletonRows } from "@/ui/list/skeleton-rows";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { Text } from "@/ui/text";
import { Toast } from "@/ui/toast";
import { LabelRow, useOpenHelp } from "../kit/help";
import { Notice } from "../kit/notice";
import { LoadFailure } from "../kit/sheet-states";

const EXPLANATION =
  "واحد پول، معنای هر عددی است که در فروشگاه ثبت می‌شود؛ قیمت محصول‌ها، مبلغ سفارش‌ها، اسناد و گزارش‌ها همه با همین واحد خوانده می‌شوند. این واحد فقط برچسب مبلغ‌هاست و نرخ تبدیل ارز نیست.";

type CurrencySheetProps = { isOpen: boolean; onClose: () => void };

/** Sets whether the shop's amounts are in rials or tomans. Nothing is converted: 1000 rials become 1000 tomans. */
export function CurrencySheet({ isOpen, onClose }: CurrencySheetProps) {
  // Null means that the user has not chosen yet, so the current currency is marked. With 1 as the
  // current id, no choice gives 1, and pressing option 2 gives 2.
  const [choice, setChoice] = useState<number | null>(null);
  const { data: settings } = useCurrencySettings({ enabled: isOpen });
  const currentId = settings?.businessCurrencyId;
  const chosenId = choice ?? currentId;
  const { mutateAsync } = useUpdateCurrencySettings();

  const { submit, isSaving } = useSheetSubmit({
    isOpen,
    onOpenChange: onClose,
    // If the mutation fails, it shows the error in a toast itself.
    send: mutateAsync,
    // Says explicitly that the recorded amounts were not converted, since a changed currency could
    // suggest otherwise.
    onDone: (_, sheet) => {
      haptic.success();
      Toast.show({
        type: "success",
        text1: "واحد پول فروشگاه ذخیره شد",
        text2: "مبلغ‌های ثبت‌شده تبدیل نشدند و همان عددهای قبلی هستند.",
      });
      // Goes back to following the settings. A choice that was kept would hide a later change of
      // the currency made elsewhere.
      setChoice(null);
      sheet.close();
    },
  });

  // Saving is possible only for an id that differs from the current one. The button is therefore
  // disabled before the settings load, when there is no id, and after the user goes back to the
  // current option. The check in the press handler also narrows the type, so that submit never
  // gets undefined.
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={onClose}
      title="واحد پول فروشگاه"
      primaryLabel={isSaving ? "در حال ذخیره" : "ذخیره"}
      primaryAccessibilityLabel="ذخیره واحد پول فروشگاه"
      primaryDisabled={!chosenId || chosenId === currentId || isSaving}
      onPrimaryPress={() => chosenId && submit({ businessCurrencyId: chosenId })}
    >
      <CurrencyOptions currentId={currentId} chosenId={chosenId} disabled={isSaving} onChoose={setChoice} />
    </AppSheet>
  );
}

/**
 * Both ids are optional because the currency list and the settings load separately, and the
 * options can be ready first.
 */
type CurrencyOptionsProps = {
  currentId?: number;
  chosenId?: number;
  disabled: boolean;
  onChoose: (id: number) => void;
};

function CurrencyOptions({ currentId, chosenId, disabled, onChoose }: CurrencyOptionsProps) {
  const { currencies, isLoading, refreshData } = useProductData();
  const { openHelp, toggleHelp } = useOpenHelp<"unit">();
  // The product data may hold other currencies, so only those whose code is accepted as a business
  // currency are offered.
  const options = currencies.filter(({ code }) => isBusinessCurrencyCode(code));
  // Undefined if the id is not among the options. Then no row is marked as chosen and no warning
  // is shown.
  const chosen = options.find(({ id }) => id === chosenId);
  // An empty list has two meanings: placeholders while loading, otherwise a failure with a retry.
  // A list that is already there stays visible during a refresh.
  if (options.length === 0) {
    return isLoading ? (
      <SkeletonRows count={2} />
    ) : (
      <LoadFailure message="واحدهای پول دریافت نشد." onRetry={() => void refreshData()} />
    );
  }
  return (
    <>
      <LabelRow
        label="مبلغ‌ها با چه واحدی خوانده شوند؟"
        helpText={EXPLANATION}
        isHelpOpen={openHelp === "unit"}
        onToggleHelp={() => toggleHelp("unit")}
      />
      <View accessibilityRole="radiogroup" className="gap-2.5">
        {options.map((currency) => (
          <CurrencyOption
            key={currency.id}
            currency={currency}
            isCurrent={currency.id === currentId}
            isChosen={currency === chosen}
            disabled={disabled}
            onPress={() => onChoose(currency.id)}
          />
        ))}
      </View>
      {chosen && currentId && chosenId !== currentId ? <ChangeNotice currency={chosen} /> : null}
    </>
  );
}

/**
 * Falls back to the code if the name is empty or not a string, so a row and its accessibility
 * label are never blank.
 */
const nameOf = ({ name, code }: CurrencyRecord) => (typeof name === "string" && name ? name : code);

/** Warns that existing prices keep their numbers but are read in the new currency. */
function ChangeNotice({ currency }: { currency: CurrencyRecord }) {
  const { count } = usePricedVariantCount();
  // A count of 12 gives a text about 12 active prices. With zero or a count that has not loaded,
  // the wording is general and names no number.
  const prices = count ? `${faNumber(count)} قیمت فعال` : "قیمت‌ها و مبلغ‌های ثبت‌شده";
  return (
    <Notice
      tone="warning"
      text={`${prices} بدون تغییر عدد، از این پس به ${nameOf(currency)} خوانده می‌شود.`}
    />
  );
}

/**
 * The current and the chosen mark are independent. Before a change they are on the same row; after
 * it, the old row keeps its badge and the new one gets the check.
 */
type CurrencyOptionProps = {
  currency: CurrencyRecord;
  isCurrent: boolean;
  isChosen: boolean;
  disabled: boolean;
  onPress: () => void;
};

function CurrencyOption({ currency, isCurrent, isChosen, disabled, onPress }: CurrencyOptionProps) {
  // The symbol is optional: the second line shows the code and the symbol with a dot between them,
  // or the code alone.
  const { code, symbol } = currency;
  return (
    <AnimatedPressable
      accessibilityRole="radio"
      accessibilityLabel={`${nameOf(currency)} (${code})`}
      aria-checked={isChosen}
      disabled={disabled}
      onPress={withSelection(onPress)}
      className={cn(
        "min-h-16 flex-row-reverse items-center gap-3 rounded-xl border px-4 py-2.5",
        isChosen ? "border-link bg-accent-soft" : "border-border bg-surface-secondary",
      )}
    >
      <View className="min-w-0 flex-1">
        <Text className={cn("font-medium", isChosen && "text-accent-soft-foreground")}>
          {nameOf(currency)}
        </Text>
        <Text className="text-[12px] text-muted-foreground">{symbol ? `${code} · ${symbol}` : code}</Text>
      </View>
      {isCurrent ? (
        <Text className="rounded-full bg-surface px-2.5 py-0.5 text-[12px] text-muted-foreground">
          واحد فعلی
        </Text>
      ) : null}
      {isChosen ? <Icon as={Check} color="link" /> : null}
    </AnimatedPressable>
  );
}
