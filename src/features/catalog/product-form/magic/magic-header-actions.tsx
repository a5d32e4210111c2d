import Lightbulb from "lucide-react-native/icons/lightbulb";
import WandSparkles from "lucide-react-native/icons/wand-sparkles";
import { ActivityIndicator, Keyboard, View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { FormMagic } from "./use-form-magic";

type MagicHeaderActionsProps = {
  magic: FormMagic;
  /** True while images are being uploaded. */
  isBlocked: boolean;
  isSaving: boolean;
};

/** A button that requests proposals, and one that reopens the review of the current ones. */
export function MagicHeaderActions({ magic, isBlocked, isSaving }: MagicHeaderActionsProps) {
  const { colors } = useTheme();
  const { held, session, isRunning, isApplying, isRecording, hasMaterial } = magic;
  const isOff = isBlocked || isSaving || isRecording || isRunning || isApplying || (!hasMaterial && !held);
  const count = held && faNumber(held.review.rows.length);
  return (
    <>
      <MobileScreenHeaderActionButton
        accessibilityLabel={held ? "شروع دوباره پیشنهادهای محصول" : "تکمیل هوشمند محصول"}
        disabled={isOff}
        onPress={() => {
          Keyboard.dismiss();
          if (held) magic.setRestartAsked(true);
          // The request itself shows its error to the user.
          else session.start().catch(() => {});
        }}
      >
        {isRunning ? (
          <ActivityIndicator size="small" color={colors.accent} accessibilityLabel="در حال ساختن پیشنهادها" />
        ) : (
          <Icon as={WandSparkles} color={isOff ? "mutedForeground" : "accent"} />
        )}
      </MobileScreenHeaderActionButton>
      {held && !isRunning ? (
        <MobileScreenHeaderActionButton
          accessibilityLabel={`بررسی ${count} پیشنهاد محصول`}
          disabled={isSaving || isApplying}
          hitSlop={0}
          style={REVIEW}
          onPress={() => {
            Keyboard.dismiss();
            session.showReview(true);
          }}
        >
          <Icon as={Lightbulb} color="link" />
          <View
            aria-hidden
            className="absolute top-0.5 right-0.5 h-4 min-w-4 items-center justify-center rounded-full bg-accent px-1"
          >
            <Text className="font-num-medium text-[10px] leading-[14px] text-accent-foreground">{count}</Text>
          </View>
        </MobileScreenHeaderActionButton>
      ) : null}
    </>
  );
}

const REVIEW = { width: 44, height: 44, borderRadius: 22 };
