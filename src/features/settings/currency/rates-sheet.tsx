/*
 * Shows the reference rates in a sheet and lets the user replace one of them by hand. The query
 * supplies the rows, while a single entry held here records which currency is being edited and
 * what has been typed. RateRow sends edits back into that entry, and the sheet's primary button
 * submits it. Loaded rates take precedence over the loading and failure states, so a later fetch
 * doesn't hide the list.
 */
import { useEffect, useState } from "react";
import { Keyboard } from "react-native";
import { manualRateErrorMessage, useReferenceRates, useSetManualRate } from "@/money/live-prices";
import { useMoneyDisplay } from "@/money/money-display";
import { haptic } from "@/ui/haptic";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { Toast } from "@/ui/toast";
import { Divider, SettingsCard } from "../kit/card";
import { LoadFailure, SheetLoading } from "../kit/sheet-states";
import { type ManualEntry, RateRow } from "./rate-row";

type RatesSheetProps = { isOpen: boolean; onClose: () => void };

/** The latest rates of gold and foreign currencies, in which products can be priced. Rates can be set manually, too. */
export function RatesSheet({ isOpen, onClose }: RatesSheetProps) {
  const { labelOf } = useMoneyDisplay();
  // Fetching and polling both follow `isOpen`, so a closed sheet that is still mounted requests
  // nothing from here.
  const { data: overview, isFetching, refetch } = useReferenceRates({ enabled: isOpen, poll: isOpen });
  const { mutateAsync, isPending } = useSetManualRate();
  // One entry serves the whole list, so at most one row is open. Each row receives it only if the
  // code matches, and null otherwise.
  const [entry, setEntry] = useState<ManualEntry | null>(null);
  // A new entry starts at rate 0, so the button stays disabled until a positive amount is typed.
  // Refused text blocks saving even if `rate` still holds an earlier valid amount.
  const canSubmit = entry !== null && entry.rate > 0 && !entry.isRefused && !isPending;

  // State survives closing while the component stays mounted. Without this reset, the sheet would
  // reopen with the abandoned amount.
  useEffect(() => {
    if (!isOpen) setEntry(null);
  }, [isOpen]);
  const toggleEntry = (code: string) => {
    haptic.selection();
    Keyboard.dismiss();
    // Pressing the open row's button cancels it. Pressing another row's button moves the entry
    // there and starts from 0, which discards the amount typed for the first.
    setEntry(entry?.code === code ? null : { code, rate: 0, isRefused: false });
  };
  const submit = async () => {
    // Also narrows `entry` to non-null for the request below.
    if (!canSubmit) return;
    haptic.impact();
    try {
      await mutateAsync({ currency: entry.code, rate: String(entry.rate) });
    } catch (error) {
      haptic.error();
      Toast.show({ type: "error", text1: "خطا", text2: manualRateErrorMessage(error) });
      // The entry is kept on failure, so the user can try again without retyping the amount.
      return;
    }
    haptic.success();
    Keyboard.dismiss();
    Toast.show({
      type: "success",
      text1: "نرخ دستی ثبت شد",
      text2: "قیمت‌ها از همین حالا با این نرخ حساب می‌شوند",
    });
    // Closes the input only if the entry is still the very object that was submitted. Each edit or
    // toggle creates a new object, so an entry begun or changed during the request stays open.
    setEntry((open) => (open === entry ? null : open));
  };

  return (
    <AppSheet
      isOpen={isOpen}
      onClose={onClose}
      savesTyping={!entry}
      title="نرخ طلا و ارز"
      primaryLabel={entry ? (isPending ? "در حال ثبت" : "ثبت") : undefined}
      primaryAccessibilityLabel="ثبت نرخ دستی"
      primaryDisabled={!canSubmit}
      onPrimaryPress={() => void submit()}
    >
      {overview ? (
        <>
          <Text className="text-[13px] text-muted-foreground">
            {`کالایی که قیمتش به گرم طلا یا ارز است، با این نرخ‌ها به ${labelOf(overview.businessCurrency.code)} نمایش داده و فروخته می‌شود.`}
          </Text>
          <SettingsCard className="py-1">
            {overview.currencies.length === 0 ? (
              <Text className="py-6 text-center text-muted-foreground">
                نرخی برای این کسب‌وکار تعریف نشده است.
              </Text>
            ) : null}
            {overview.currencies.map((currency, index) => (
              <RateRow
                key={currency.code}
                currency={currency}
                businessCurrency={overview.businessCurrency.code}
                divider={index > 0 ? <Divider /> : null}
                entry={entry?.code === currency.code ? entry : null}
                disabled={isPending}
                onToggleEntry={() => toggleEntry(currency.code)}
                onChangeEntry={(change) => setEntry((open) => open && { ...open, ...change })}
              />
            ))}
          </SettingsCard>
        </>
      ) : isFetching ? (
        <SheetLoading label="در حال دریافت نرخ‌ها" />
      ) : (
        <LoadFailure
          message="دریافت نرخ‌ها انجام نشد."
          retryAccessibilityLabel="تلاش دوباره برای دریافت نرخ‌ها"
          onRetry={() => void refetch()}
        />
      )}
    </AppSheet>
  );
}
