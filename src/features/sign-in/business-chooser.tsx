/*
 * Lets a member pick one of their businesses and makes it the active one, either right after
 * signing in or as a later change. The selection is derived on each render from the user's tap,
 * the current business and the list, and the cards only display it. Submitting reads the stored
 * token, asks the business store to switch, and leaves the screen only if that succeeds. The exit
 * handler shares the submit state, so closing and switching are coordinated.
 */
import { useRouter } from "expo-router";
import ArrowLeft from "lucide-react-native/icons/arrow-left";
import ArrowRight from "lucide-react-native/icons/arrow-right";
import Building2 from "lucide-react-native/icons/building-2";
import CirclePlus from "lucide-react-native/icons/circle-plus";
import { useState } from "react";
import { ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { logError } from "@/core/log";
import { replaceWithLanding, replaceWithOnboarding } from "@/core/navigation/landing";
import { type BusinessMembership, useBusinessStore } from "@/core/session/business-store";
import { useCurrentBusiness } from "@/core/session/current-business";
import { getStoredAuthToken } from "@/core/session/token-storage";
import { switchRefusal } from "@/core/terminal-guard";
import { liveBusinessIdOf } from "@/domain/sandbox/businesses";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { AppButton } from "@/ui/app-button";
import { useFormExit } from "@/ui/form/use-form-exit";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { Icon } from "@/ui/icon";
import { EmptyState } from "@/ui/list/empty-state";
import { ErrorState } from "@/ui/list/error-state";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { BusinessCard } from "./business-card";
import { notices } from "./notices";
import { OnboardingHeading } from "./onboarding-page";

const CHOOSE_LINE = "یکی از کسب‌وکارهای خود را انتخاب کنید";

type BusinessChooserProps = {
  /**
   * May be empty. The submit button is then left out, and an empty state is shown unless `onRetry`
   * is set.
   */
  list: BusinessMembership[];
  /**
   * True when the user already works in a business and wants another. It changes the title,
   * preselects the current business and adds the cancel link.
   */
  isChange: boolean;
  /** Set when the list could not be loaded. */
  onRetry?: () => void;
};

export function BusinessChooser({ list, isChange, onRetry }: BusinessChooserProps) {
  const router = useRouter();
  const insets = useSafeAreaInsets();
  // `loadError` is shown only together with `onRetry`; the error alone does not switch the screen
  // to its error state.
  const { currentBusinessId, loadError } = useBusinessStore();
  // The id that `liveBusinessIdOf` finds for the current business comes first, and the store's id
  // is used when it gives null or undefined. Both the badge and the preselection compare list
  // entries with this value, so they agree on which business is current.
  const currentLiveId = liveBusinessIdOf(useCurrentBusiness()) ?? currentBusinessId;
  // Stays null until the user taps a card. The default is not copied into state, so it still
  // follows the list and the current business when they change.
  const [chosenId, setChosenId] = useState<string | null>(null);
  // A tap wins, then the current business when changing, then the first entry. With the list b1,
  // b2 and b2 as current, a change starts on b2 and a first choice starts on b1. After a tap on
  // b1, both give b1. It is undefined for an empty list with no current business to fall back on.
  const selectedId = chosenId ?? (isChange && currentLiveId ? currentLiveId : list[0]?.businessId);

  const { submit: handleSelectBusiness, isSubmitting: isSelecting } = useScreenSubmit(async () => {
    // Also narrows the type, so the calls below receive a string.
    if (!selectedId) return;
    try {
      // Read at submit time and not on render, so the switch uses the token that is stored at that
      // moment.
      const token = await getStoredAuthToken();
      if (!token) {
        notices.failed("توکن معتبر یافت نشد. لطفاً دوباره وارد شوید");
        // Without a token no switch can be requested, so the user goes back to the first
        // onboarding screen to sign in again.
        replaceWithOnboarding("index");
      } else if (await useBusinessStore.getState().selectBusiness(selectedId, token)) {
        notices.done("کسب‌وکار انتخاب شد");
        // `exit` is declared further down. This is fine because the callback runs only after a
        // press, when the render that created it has finished.
        exit.finish(replaceWithLanding);
      } else {
        // Asked only after the switch was turned down. If it has no specific reason to give, the
        // general message is shown. The user stays here and can choose again.
        notices.failed((await switchRefusal.call(selectedId)) ?? "خطا در انتخاب کسب‌وکار");
      }
    } catch (error) {
      // A rejection from any awaited call above ends here: reading the token, switching, or asking
      // for the refusal reason. The details go to the log and the user sees one connection
      // message.
      logError("Select business error:", error);
      notices.failed("خطا در برقراری ارتباط با سرور");
    }
  });

  // Keep the user here during the switch. The server may already have switched, so data saved on another screen could
  // end up in the wrong business.
  const exit = useFormExit({ isUnsaved: false, isBusy: isSelecting, fallback: "/(tabs)/profile" });

  return (
    <View className="flex-1 bg-background">
      {exit.question}
      <ScrollView
        className="flex-1"
        contentContainerStyle={{ paddingTop: insets.top + 32, paddingHorizontal: 16, paddingBottom: 24 }}
      >
        <View className="w-full max-w-[480px] gap-3 self-center">
          <OnboardingHeading
            icon={Building2}
            title={isChange ? "تغییر کسب‌وکار" : "انتخاب کسب‌وکار"}
            line={onRetry ? undefined : list.length > 0 ? CHOOSE_LINE : "شما هنوز کسب‌وکاری ندارید"}
          />
          <View accessibilityRole="radiogroup" className="mt-3 gap-3">
            {list.map((membership) => (
              <BusinessCard
                key={membership.businessId}
                membership={membership}
                isCurrent={membership.businessId === currentLiveId}
                isSelected={membership.businessId === selectedId}
                onPress={() => setChosenId(membership.businessId)}
              />
            ))}
          </View>
          {onRetry ? (
            <ErrorState title="کسب‌وکارهای شما بارگذاری نشد" error={loadError} onRetry={onRetry} />
          ) : (
            <>
              {list.length === 0 ? (
                <EmptyState icon={Building2} title="هنوز کسب‌وکاری ایجاد نکرده‌اید" />
              ) : null}
              <CreateBusinessCard onPress={() => router.push("/onboarding/create-business")} />
            </>
          )}
        </View>
      </ScrollView>
      {list.length > 0 || isChange ? (
        <View
          className="gap-1 border-t border-border px-4 pt-3"
          style={{ paddingBottom: insets.bottom + (isChange ? 4 : 16) }}
        >
          {list.length > 0 ? (
            <AppButton
              size="lg"
              label="ورود به کسب‌وکار"
              loadingLabel="در حال انتخاب..."
              icon={ArrowLeft}
              loading={isSelecting}
              disabled={!selectedId}
              onPress={handleSelectBusiness}
            />
          ) : null}
          {isChange ? (
            <TextLink
              label="انصراف"
              icon={ArrowRight}
              tone="plain"
              disabled={isSelecting}
              onPress={exit.close}
            />
          ) : null}
        </View>
      ) : null}
    </View>
  );
}

/**
 * Shown below the list, and also when the list is empty, but not while the loading error is
 * displayed.
 */
function CreateBusinessCard({ onPress }: { onPress: () => void }) {
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel="ایجاد کسب‌وکار جدید"
      onPress={onPress}
      className="min-h-14 flex-row-reverse items-center justify-center gap-2 rounded-2xl border border-dashed border-accent"
    >
      <Icon as={CirclePlus} color="accent" />
      <Text className="font-medium text-accent">ایجاد کسب‌وکار جدید</Text>
    </AnimatedPressable>
  );
}
