/*
 * Renders the result of the last fill from the controller's session: a summary, warnings, open
 * review items, remarks and, on request, the source. The card keeps no copy of the plan. Picks,
 * undo and closing all go to the controller, and the card follows whatever session comes back. Its
 * own state is just whether the source is shown.
 */
import CircleAlert from "lucide-react-native/icons/circle-alert";
import Eye from "lucide-react-native/icons/eye";
import EyeOff from "lucide-react-native/icons/eye-off";
import Undo2 from "lucide-react-native/icons/undo-2";
import WandSparkles from "lucide-react-native/icons/wand-sparkles";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { Pressable, View } from "react-native";
import Animated, { FadeInDown, FadeOut } from "react-native-reanimated";
import { faNumber } from "@/domain/text/fa-number";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { FAST_OVERLAY_TIMING } from "@/ui/theme/motion";
import { Remark } from "../kit/notice";
import type { FormMagicOutcome } from "./magic-flow";
import { ReviewItem } from "./review-item";
import { SourceView } from "./source-view";
import type { FormMagicController } from "./use-form-magic-controller";

/**
 * Narrowed to the four members used here, so the card doesn't depend on the rest of the
 * controller.
 */
type FormMagicReviewCardProps = {
  controller: Pick<FormMagicController, "session" | "dismissSession" | "undo" | "pickOption">;
};

/** Shows how many fields were filled in and what the user still has to decide, with a button that undoes everything. */
export function FormMagicReviewCard({ controller }: FormMagicReviewCardProps) {
  const { session } = controller;
  // Must stay above the early return, since hooks have to run in the same order on every render.
  // The choice also outlasts a null session as long as the card stays mounted.
  const [showsSource, setShowsSource] = useState(false);
  if (!session) return null;
  // `resolved` has the keys of items that are already settled. They are filtered out while
  // rendering and stay in `plan.review`, so the plan itself isn't changed by a pick.
  const { plan, checks, resolved } = session;
  return (
    <Animated.View
      entering={FadeInDown.duration(FAST_OVERLAY_TIMING.enter)}
      exiting={FadeOut.duration(FAST_OVERLAY_TIMING.exit)}
      accessibilityLiveRegion="polite"
    >
      <View className="gap-3 rounded-2xl border border-border bg-surface p-4">
        <CardHeader summary={session.summary} onClose={controller.dismissSession} />
        {checks.map(({ code, message }) => (
          <Remark key={`${code} ${message}`} icon={CircleAlert} tone="warning" text={message} />
        ))}
        {plan.review
          .filter(({ key }) => !resolved.has(key))
          .map((item) => (
            <ReviewItem
              key={item.key}
              item={item}
              onPick={(option) => controller.pickOption(item.key, option)}
            />
          ))}
        <Remarks plan={plan} />
        {showsSource ? <SourceView source={session.source} transcript={session.transcript} /> : null}
        <View className="flex-row-reverse flex-wrap gap-2">
          <CardAction
            icon={Undo2}
            label="برگرداندن"
            accessibilityLabel="برگرداندن فرم به پیش از پرکردن جادویی"
            onPress={controller.undo}
          />
          <CardAction
            icon={showsSource ? EyeOff : Eye}
            label={showsSource ? "پنهان کردن منبع" : "دیدن منبع"}
            onPress={() => setShowsSource((shown) => !shown)}
          />
        </View>
      </View>
    </Animated.View>
  );
}

/**
 * The close button calls `dismissSession` and is separate from undo, which has its own button at
 * the bottom of the card.
 */
function CardHeader({ summary, onClose }: { summary: string; onClose: () => void }) {
  return (
    <View className="flex-row-reverse items-center gap-3">
      <View className="size-10 items-center justify-center rounded-full bg-accent-soft">
        <Icon as={WandSparkles} color="accentSoftForeground" />
      </View>
      <View className="min-w-0 flex-1">
        <Text className="font-medium text-[15px]">پرکردن جادویی</Text>
        <Text className="text-[12px] text-muted-foreground">{summary}</Text>
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="بستن خلاصهٔ پرکردن جادویی"
        hitSlop={10}
        onPress={onClose}
        className="active:opacity-70"
      >
        <Icon as={X} color="mutedForeground" />
      </Pressable>
    </View>
  );
}

/**
 * Puts the plan's notes first and then one sentence on the fields that were left alone. With
 * neither, the list is empty and nothing is rendered.
 */
function Remarks({ plan: { notes, kept } }: Pick<FormMagicOutcome, "plan">) {
  // Joins the count and the labels: two kept fields give «۲ فیلد» and both names in brackets. For
  // an empty list the text is built but not used below.
  const keptText = `${faNumber(kept.length)} فیلد را که خودتان پر کرده بودید تغییر ندادم (${kept.join("، ")}).`;
  const lines = [...notes.map((note) => `• ${note}`), ...(kept.length > 0 ? [keptText] : [])];
  // The text itself is the key, so the lines of one plan need to differ from each other.
  return lines.map((line) => (
    <Text key={line} className="text-[12px] text-muted-foreground">
      {line}
    </Text>
  ));
}

type CardActionProps = {
  icon: IconComponent;
  label: string;
  /**
   * For buttons whose visible label is too short to be clear when read aloud, such as the undo
   * button.
   */
  accessibilityLabel?: string;
  onPress: () => void;
};

/**
 * Falls back to the visible label for screen readers, so the source button announces its new
 * meaning whenever its label switches.
 */
function CardAction({ icon, label, accessibilityLabel = label, onPress }: CardActionProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      onPress={onPress}
      className="min-h-10 flex-row-reverse items-center gap-1.5 rounded-xl bg-surface-secondary px-3 active:opacity-70"
    >
      <Icon as={icon} size={ICON_SIZE.sm} />
      <Text className="font-medium text-[13px]">{label}</Text>
    </Pressable>
  );
}
