/*
 * Draws a collapsible card of settings for the picture. Whether it is open, and the values of its
 * switches, live in the session, so the card keeps no state of its own. The brand switches go
 * through `switchBrand`, while the others write through `set`. The logo is a special case, because
 * its switch combines an uploaded logo with the shop's own logo and may have to open the picker.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { Pressable, StyleSheet, View } from "react-native";
import Animated, { useAnimatedStyle, withTiming } from "react-native-reanimated";
import { useCurrentBusiness } from "@/core/session/current-business";
import { Icon } from "@/ui/icon";
import { useSheetInputStyle } from "@/ui/sheet/sheet";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { useStudioBrandKit } from "../../../brand/api";
import { StudioVoicePromptButton } from "../../../flows/studio-voice-prompt-button";
import type { SocialSessionView } from "../session/use-social-session";
import { StudioDeferredSwitch, StudioDeferredTextInput } from "./deferred-controls";
import { LogoRow } from "./logo-row";

/**
 * `onPickLogo` is reached in two ways: from the logo switch if the shop has no logo, and from the
 * button in the logo row.
 */
type AdvancedOptionsProps = { session: SocialSessionView; onPickLogo: () => void };

/** Options for the shop's logo, name, phone and address on the picture, and for an additional prompt. */
export function AdvancedOptions({ session, onPickLogo }: AdvancedOptionsProps) {
  const { state, set, uploads, switchBrand } = session;
  const { isAdvancedOpen: isOpen } = state;
  const profileLogo = useCurrentBusiness()?.logoUrl;
  // The kit is undefined until it has loaded, so the logo of the current business serves in the
  // meantime.
  const { data: kit } = useStudioBrandKit();
  // `||` also skips an empty URL, which `??` would accept as a logo. The final null lets the
  // checks below compare against one value.
  const shopLogo = kit?.logo.url || profileLogo || null;
  const showsShopLogo = state.useBusinessLogo && shopLogo !== null;
  // An uploaded logo counts whatever `useBusinessLogo` says, while the shop's logo needs both the
  // setting and a URL. With no upload, the setting on and no shop logo, the result is false and
  // the switch shows off.
  const hasLogo = uploads.logo !== null || showsShopLogo;

  // Turning the switch on uses the shop's logo if there is one, and otherwise asks the user to
  // pick an image. In that last case nothing in the session changes here, so the deferred switch
  // falls back to off until a logo has been picked.
  const switchLogo = (isOn: boolean) => {
    if (!isOn) {
      // Both sources have to go: if either the upload or the setting stayed, `hasLogo` could still
      // be true and the switch would jump back on.
      uploads.setLogo(null);
      switchBrand("useBusinessLogo", false);
    } else if (shopLogo) {
      switchBrand("useBusinessLogo", true);
    } else {
      onPickLogo();
    }
  };

  return (
    <View className="mx-4 overflow-hidden rounded-2xl border border-border bg-surface">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="پیشرفته"
        aria-expanded={isOpen}
        onPress={() => set({ isAdvancedOpen: !isOpen })}
        className="h-12 flex-row-reverse items-center justify-between px-4 active:opacity-70"
      >
        <Text className="font-medium">پیشرفته</Text>
        <TurningChevron isOpen={isOpen} />
      </Pressable>
      {isOpen ? (
        <View className="px-4 pb-4">
          <Row label="نسبت خروجی">
            <Text className="font-medium">{state.format === "STORY" ? "۹:۱۶" : "۴:۵"}</Text>
          </Row>
          <SwitchRow label="لوگو" note="درج لوگوی واقعی فروشگاه" value={hasLogo} onChange={switchLogo} />
          {hasLogo ? <LogoRow uploads={uploads} shopLogo={shopLogo} onPress={onPickLogo} /> : null}
          <SwitchRow
            label="آدرس"
            note="درج آدرس ثبت‌شده فروشگاه"
            value={state.includeBusinessAddress}
            onChange={(isOn) => switchBrand("includeBusinessAddress", isOn)}
          />
          <SwitchRow
            label="نام فروشگاه"
            note="درج نام ثبت‌شده فروشگاه"
            value={state.includeBusinessTitle}
            onChange={(isOn) => switchBrand("includeBusinessTitle", isOn)}
          />
          <SwitchRow
            label="تلفن"
            note="درج شماره تماس ثبت‌شده"
            value={state.includeBusinessPhone}
            onChange={(isOn) => switchBrand("includeBusinessPhone", isOn)}
          />
          <SwitchRow
            label="دستور تکمیلی"
            note="توضیح بیشتر با متن یا صدا"
            value={state.additionalPromptOpen}
            onChange={(additionalPromptOpen) => set({ additionalPromptOpen })}
          />
          {state.additionalPromptOpen ? <AdditionalPrompt session={session} /> : null}
        </View>
      ) : null}
    </View>
  );
}

/**
 * Turns the arrow by half a circle when the card opens, and back when it closes.
 */
function TurningChevron({ isOpen }: { isOpen: boolean }) {
  // `withTiming` sits inside the animated style, so a change of `isOpen` animates from the current
  // angle instead of jumping to the new one.
  const turn = useAnimatedStyle(() => ({
    transform: [
      {
        rotate: withTiming(isOpen ? "180deg" : "0deg", {
          duration: MOTION_TIMING.micro,
          easing: BRAND_EASING,
        }),
      },
    ],
  }));
  return (
    <Animated.View style={turn}>
      <Icon as={ChevronDown} color="mutedForeground" />
    </Animated.View>
  );
}

/**
 * Lays out one line of the card, with the text on one side and a control or value on the other.
 * The hairline is on the top edge, so the first row is also divided from the card's header.
 */
function Row({ label, note, children }: { label: string; note?: string; children: React.ReactNode }) {
  const { colors } = useTheme();
  return (
    <View
      className="min-h-14 flex-row-reverse items-center justify-between gap-3 py-2"
      style={{ borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.divider }}
    >
      <View className="flex-1">
        <Text>{label}</Text>
        {note ? <Text className="text-[12px] text-muted-foreground">{note}</Text> : null}
      </View>
      {children}
    </View>
  );
}

type SwitchRowProps = { label: string; note: string; value: boolean; onChange: (isOn: boolean) => void };

/**
 * The visible label doubles as the accessibility label, because the switch itself contains no text
 * that a screen reader could announce.
 */
const SwitchRow = ({ label, note, value, onChange }: SwitchRowProps) => (
  <Row label={label} note={note}>
    <StudioDeferredSwitch accessibilityLabel={label} value={value} onValueChange={onChange} />
  </Row>
);

/** Appends the transcribed speech to the typed text, on a new line. */
export const withTranscript = (text: string, transcript: string): string =>
  text.trim() ? `${text.trimEnd()}\n${transcript}` : transcript;

/**
 * The voice button floats over the lower left corner of the field, and the bottom padding of 56
 * keeps typed lines from running under it. A transcript arrives some time after the recording
 * began, so the handler reads the prompt from the store at that moment. The `state` of an earlier
 * render could lack text typed since, and writing it back would delete that text. With "red " in
 * the field and "larger" spoken, the result is "red", a line break and "larger".
 */
function AdditionalPrompt({ session: { state, set, store } }: { session: SocialSessionView }) {
  const { colors } = useTheme();
  const style = useSheetInputStyle();
  return (
    <View>
      <StudioDeferredTextInput
        accessibilityLabel="دستور تکمیلی"
        placeholder="تغییر یا جزئیاتی که می‌خواهید در طرح لحاظ شود"
        placeholderTextColor={colors.mutedForeground}
        multiline
        value={state.additionalPrompt}
        onChangeText={(additionalPrompt) => set({ additionalPrompt })}
        style={[style, { minHeight: 120, paddingBottom: 56, textAlignVertical: "top" }]}
      />
      <View className="absolute bottom-2 left-2">
        <StudioVoicePromptButton
          onTranscript={(spoken) =>
            set({ additionalPrompt: withTranscript(store.getState().additionalPrompt, spoken) })
          }
        />
      </View>
    </View>
  );
}
