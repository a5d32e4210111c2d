/*
 * Shows the form that registers a new shop, from its name, description, trade and site address.
 * Name and description are kept here, the address lives in its own hook, and the trade is worked
 * out on each render from the tapped card or the description. Submitting hands these values to the
 * registration hook. While that is busy, its `isSubmitting` locks the form and the way back, and
 * its `sentAddress` is passed on to the address hook.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query";
import ArrowRight from "lucide-react-native/icons/arrow-right";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Store from "lucide-react-native/icons/store";
import { useState } from "react";
import { View } from "react-native";
import { onboardingService } from "@/core/session/onboarding-service";
import { suggestBusinessCategory, type TradeChoice, tradeSignupFields } from "@/domain/sandbox/sandbox-model";
import { SHOP_START_LIMITS } from "@/domain/storefront/shop-start-limits";
import { OnboardingHeading, OnboardingPage } from "@/features/sign-in/onboarding-page";
import { AppButton } from "@/ui/app-button";
import { FormField } from "@/ui/form/form-field";
import { useFormExit } from "@/ui/form/use-form-exit";
import { withSelection } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { MoreSettings } from "./more-settings";
import { TradeCards } from "./trade-cards";
import { useShopRegistration } from "./use-shop-registration";
import { useStoreAddress } from "./use-store-address";

const NO_ADDRESS_MESSAGE = "یک آدرس سایت بنویس؛ حروف انگلیسی، عدد و خط تیره.";

export function CreateBusiness() {
  const { token, register, sentAddress, isSubmitting, refuse } = useShopRegistration();
  // Keep the user here while the shop is being created. The server may already have switched to the new shop, so data
  // saved on another screen could end up in the wrong one.
  const exit = useFormExit({ isUnsaved: false, isBusy: isSubmitting, fallback: "/onboarding" });
  const [name, setName] = useState("");
  const [description, setDescription] = useState("");
  const [chosenTrade, setChosenTrade] = useState<TradeChoice | null>(null);
  const [isFoldOpen, setFoldOpen] = useState(false);
  const address = useStoreAddress(sentAddress);
  // The list counts as fresh for five minutes, so coming back to this screen within that time does
  // not load it again. `isLoadingError`, used below, is true only if the first load failed. If a
  // later refetch fails, the loaded categories stay on show without the retry text.
  const categories = useQuery({
    queryKey: ["onboarding", "business-categories"],
    // `enabled` stops the query from starting by itself without a token, so the empty string
    // mainly satisfies the type.
    queryFn: () => onboardingService.listBusinessCategories(token ?? ""),
    enabled: token !== null,
    staleTime: 5 * 60_000,
    placeholderData: keepPreviousData,
  });

  const suggested = suggestBusinessCategory(description, categories.data ?? []);
  // A tapped card wins over the suggestion, so further typing in the description no longer moves
  // the choice. Until then the suggestion may change with each keystroke.
  const trade = chosenTrade ?? (suggested && { kind: "category", category: suggested });
  // Falsy while the choice cannot be sent yet, for example "other" without a usable description.
  // The hint below the cards, the button and `submit` depend on this value.
  const tradeFields = tradeSignupFields(trade, description);
  // An address that has an error or was edited keeps the section open, even when the toggle has
  // set `isFoldOpen` to false.
  const isOpen = isFoldOpen || address.error !== undefined || address.isEdited;

  const submit = () => {
    // The button is already disabled in this case. The check also narrows the type for the call
    // below.
    if (!tradeFields) return;
    if (address.normalized) {
      void register({ name: name.trim(), address: address.normalized, trade: tradeFields, description });
    } else {
      // The button looks only at `address.error`, so an address that is empty without an error
      // gets this far. Nothing is sent then. The section is opened first, because the address
      // field that the message is about may be folded away.
      setFoldOpen(true);
      refuse("آدرس سایت", NO_ADDRESS_MESSAGE);
    }
  };

  return (
    <OnboardingPage>
      {exit.question}
      <OnboardingHeading icon={Store} title="فروشگاهت را بساز" />
      <FormField
        required
        label="اسم فروشگاه"
        placeholder="مثلاً گالری نارون"
        autoCapitalize="words"
        autoCorrect={false}
        editable={!isSubmitting}
        value={name}
        onChangeText={(text) => {
          // The address hook does not see the `name` state, so it must be told about each change
          // here. Without the second call the address could not follow the name.
          setName(text);
          address.followName(text);
        }}
      />
      <FormField
        label="چی می‌فروشی؟"
        placeholder="مثلاً ظرف میناکاری و ترمهٔ دست‌ساز"
        multiline
        maxLength={SHOP_START_LIMITS.descriptionLength}
        autoCorrect={false}
        editable={!isSubmitting}
        value={description}
        onChangeText={setDescription}
      />
      <View className="gap-2.5">
        <Text accessibilityRole="header" className="font-medium text-[13px]">
          دستهٔ فروشگاه *
        </Text>
        <TradeCards
          categories={categories.data ?? []}
          chosen={trade}
          onChoose={setChosenTrade}
          disabled={isSubmitting}
        />
        {categories.isLoadingError ? (
          <Text
            accessibilityRole="button"
            onPress={() => categories.refetch()}
            className="text-[12px] text-danger-text"
          >
            دسته‌ها نیامد. برای تلاش دوباره بزن، یا «چیز دیگر» را انتخاب کن.
          </Text>
        ) : trade?.kind === "other" && !tradeFields ? (
          <Text className="text-[12px] text-muted-foreground">برای «چیز دیگر»، بنویس چی می‌فروشی.</Text>
        ) : null}
      </View>
      <MoreSettings
        address={address}
        isOpen={isOpen}
        onToggle={withSelection(() => setFoldOpen(!isOpen))}
        disabled={isSubmitting}
      />
      <AppButton
        size="lg"
        label="سایتم را بساز"
        loadingLabel="در حال ساختن…"
        icon={CircleCheck}
        loading={isSubmitting}
        disabled={!name.trim() || !tradeFields || address.error !== undefined}
        onPress={submit}
      />
      <TextLink label="بازگشت" icon={ArrowRight} tone="plain" disabled={isSubmitting} onPress={exit.close} />
    </OnboardingPage>
  );
}
