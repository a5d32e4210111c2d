/*
 * Shows one of three views for the design of the post, chosen from the session's state. A selected
 * preset comes first, then an open description field, and without either the user sees two large
 * buttons that lead to them. The views write their changes back to the session, and the next
 * render picks the view again, so there is no local state to keep in step.
 */
import LayoutTemplate from "lucide-react-native/icons/layout-template";
import PenLine from "lucide-react-native/icons/pen-line";
import X from "lucide-react-native/icons/x";
import { ActivityIndicator, Pressable, TextInput, View } from "react-native";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { useSheetInputStyle } from "@/ui/sheet/sheet";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import { RemoveButton } from "../../../frame/remove-button";
import { StudioPreviewImage } from "../../../samples/studio-preview-image";
import { NO_SOCIAL_SAMPLE_ID } from "../session/social-state";
import type { SocialSessionView } from "../session/use-social-session";

/**
 * `onChoosePreset` serves both the empty state and the preview of a chosen design, where a press
 * means a change of preset.
 */
type DesignBlockProps = {
  session: SocialSessionView;
  /** True if the editor fills the screen, so that there is room for a larger preview. */
  isLarge: boolean;
  onChoosePreset: () => void;
};

/** Lets the user choose the design of the post: a preset, or a description in their own words. */
export function DesignBlock({ session, isLarge, onChoosePreset }: DesignBlockProps) {
  const { state, set } = session;
  // The sentinel id stands for no preset. This test comes first, so a selected preset hides the
  // description field even if `isDescriptionOpen` is true.
  if (state.selectedPresetId !== NO_SOCIAL_SAMPLE_ID) {
    return <ChosenDesign session={session} isLarge={isLarge} onPress={onChoosePreset} />;
  }
  // Closing the field passes just the flag to `set`, not the text, so `extraPrompt` is not cleared
  // by it.
  if (state.isDescriptionOpen) {
    return (
      <OwnDescription
        text={state.extraPrompt}
        onChange={(extraPrompt) => set({ extraPrompt })}
        onClose={() => set({ isDescriptionOpen: false })}
      />
    );
  }
  return (
    <View className="mx-4 flex-row-reverse gap-2.5">
      <LargeChoice icon={PenLine} label="پرامپت و توصیف" onPress={() => set({ isDescriptionOpen: true })} />
      <LargeChoice icon={LayoutTemplate} label="انتخاب طرح" onPress={onChoosePreset} />
    </View>
  );
}

type LargeChoiceProps = { icon: IconComponent; label: string; onPress: () => void };

/**
 * Both buttons have `flex-1`, so they share the width of the row equally whatever the length of
 * their labels.
 */
function LargeChoice({ icon, label, onPress }: LargeChoiceProps) {
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      className="h-36 flex-1 items-center justify-center gap-2.5 rounded-2xl border border-border bg-surface active:opacity-70"
    >
      <View className="h-12 w-12 items-center justify-center rounded-xl bg-accent-soft">
        <Icon as={icon} size={ICON_SIZE.lg} color="accentSoftForeground" />
      </View>
      <Text className="text-center font-medium">{label}</Text>
    </Pressable>
  );
}

type OwnDescriptionProps = { text: string; onChange: (text: string) => void; onClose: () => void };

/**
 * The field takes the focus when it appears, since the user has just pressed the button that asks
 * for it. The close button is 40 points wide, but its negative margin of 10 on each side lets it
 * take up just 20 in the layout. This keeps the touch area large without making the title row
 * taller.
 */
function OwnDescription({ text, onChange, onClose }: OwnDescriptionProps) {
  const { colors } = useTheme();
  const style = useSheetInputStyle();
  return (
    <View className="mx-4 gap-2 rounded-2xl border border-border bg-surface p-4">
      <View className="flex-row-reverse items-center justify-between">
        <Text className="font-medium">پرامپت و توصیف</Text>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="بستن پرامپت و بازگشت به انتخاب"
          onPress={onClose}
          className="-m-2.5 size-10 items-center justify-center active:opacity-60"
        >
          <Icon as={X} />
        </Pressable>
      </View>
      <TextInput
        accessibilityLabel="پرامپت و توصیف طرح"
        placeholder="طرح دلخواه خود را توصیف کنید؛ فضا، رنگ‌ها و حس تصویر"
        placeholderTextColor={colors.mutedForeground}
        autoFocus
        multiline
        value={text}
        onChangeText={onChange}
        style={[style, { minHeight: 110, textAlignVertical: "top" }]}
      />
    </View>
  );
}

type ChosenDesignProps = { session: SocialSessionView; isLarge: boolean; onPress: () => void };

/**
 * Has to cope with an id whose preset is not there yet: `preset` may be missing while the list
 * loads, after a failure, or if the list does not contain it. The preview shows the image, a
 * spinner or a plain icon accordingly.
 */
function ChosenDesign({ session, isLarge, onPress }: ChosenDesignProps) {
  const { colors } = useTheme();
  const { preset, presets, isPresetAwaited, state, choosePreset } = session;
  // A query that failed keeps its error while it is being fetched again. Excluding `isFetching`
  // makes a retry show the spinner instead of the failure link.
  const hasFailed = isPresetAwaited && presets.isError && !presets.isFetching;
  const isLoading = isPresetAwaited && !hasFailed;
  // The preset's own title wins. Without a preset, the text tells loading apart from a sample that
  // cannot be shown.
  const title = preset?.title ?? (isLoading ? "در حال دریافت" : "نمونه در دسترس نیست");
  // The height follows from the aspect ratio: a post (4:5) at width 132 is 165 high, and a story
  // (9:16) at width 208 is about 370.
  const width = isLarge ? 208 : 132;
  // The remove button is a sibling of the preview's Pressable, not a child, so removing the sample
  // does not also open the preset list. Its wrapper covers the top of the preview, and `box-none`
  // lets touches beside the button reach the preview below.
  return (
    <View className={isLarge ? "items-center" : "mx-4 items-end"}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={preset ? `نمونه ${preset.title}؛ تغییر` : "انتخاب طرح"}
        onPress={onPress}
        className="gap-2 active:opacity-85"
        style={{ width }}
      >
        <View
          className="items-center justify-center overflow-hidden rounded-2xl border border-border bg-surface-secondary"
          style={{ width, aspectRatio: state.format === "STORY" ? 0.5625 : 0.8 }}
        >
          {preset?.previewUrl ? (
            <StudioPreviewImage key={preset.previewUrl} uri={preset.previewUrl} recyclingKey={preset.id} />
          ) : isLoading ? (
            <ActivityIndicator color={colors.accent} />
          ) : (
            <Icon as={LayoutTemplate} size={ICON_SIZE.xl} color="mutedForeground" />
          )}
        </View>
        <Text numberOfLines={1} className="text-center font-medium text-[13px]">
          {title}
        </Text>
      </Pressable>
      {hasFailed ? (
        <TextLink label="دریافت نمونه‌ها ناموفق بود؛ تلاش دوباره" onPress={() => void presets.refetch()} />
      ) : null}
      <View pointerEvents="box-none" className="absolute top-1" style={{ width }}>
        <RemoveButton label="حذف نمونه" onPress={() => choosePreset(NO_SOCIAL_SAMPLE_ID)} className="ml-1" />
      </View>
    </View>
  );
}
