/*
 * Shows the round magic button and mounts the dialogs it leads to, all driven by one controller. A
 * tap calls open, the controller moves to another phase, and the dialog that matches this phase
 * appears; its callbacks then move the controller on. Nothing here stores a step of its own, so
 * what is visible follows from the controller alone.
 */
import WandSparkles from "lucide-react-native/icons/wand-sparkles";
import { ActivityIndicator, View } from "react-native";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { ImagePickerBottomSheet } from "@/media/pictures/image-picker-bottom-sheet";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { FormMagicConfirmDialog } from "./confirm-dialog";
import { FormMagicProcessingOverlay } from "./processing-overlay";
import { FormMagicRecorderDialog } from "./recorder-dialog";
import { FormMagicSourceDialog } from "./source-dialog";
import type { FormMagicController } from "./use-form-magic-controller";

type FormMagicFabProps = { controller: FormMagicController; bottomOffset: number };

/** The floating button that fills a form from a voice note or photos, with all dialogs that it opens. */
export function FormMagicFab({ controller, bottomOffset }: FormMagicFabProps) {
  const { phase, target, source, images } = controller;
  // The dialogs and the picker each compare phase with a different value, so no two of them are
  // open together, and during "switching" none is. The processing overlay needs a kind even when
  // there is no source, hence its "VOICE" default.
  return (
    <>
      <MagicButton controller={controller} bottomOffset={bottomOffset} />
      <FormMagicSourceDialog
        open={phase === "choose"}
        target={target}
        onVoice={controller.chooseVoice}
        onPhoto={controller.choosePhoto}
        onClose={controller.close}
      />
      <FormMagicRecorderDialog
        open={phase === "record"}
        target={target}
        onRecorded={controller.onRecorded}
        onClose={controller.close}
      />
      <ImagePickerBottomSheet
        isOpen={phase === "photo"}
        title={images.length > 0 ? "صفحهٔ بعدی سند" : "عکس سند"}
        deferCompression
        onOpenChange={(isOpen) => {
          // Closing counts as giving up only while the phase is still "photo". If a picked photo
          // is still being prepared at that moment, the phase drops to "idle", and the confirm
          // dialog opens from there once the page is ready.
          if (!isOpen) controller.onPhotoPickerClosed();
        }}
        onSelect={async (picked) => {
          // Selections of another kind are ignored. Awaiting keeps this handler pending until the
          // photo has been prepared.
          if (picked.kind === "image") await controller.onPhotoPicked(picked.selection);
        }}
      />
      <FormMagicConfirmDialog
        open={phase === "confirm"}
        source={source}
        error={controller.error}
        preparing={controller.preparing}
        onSend={() => void controller.send()}
        onRetake={controller.retake}
        onCancel={controller.close}
        onAddPage={controller.addPage}
        onRemovePage={controller.removePage}
        onRotatePage={(position) => void controller.rotatePage(position)}
      />
      <FormMagicProcessingOverlay
        visible={controller.isProcessing}
        kind={source?.kind ?? "VOICE"}
        onCancel={controller.cancelProcessing}
      />
    </>
  );
}

function MagicButton({ controller, bottomOffset }: FormMagicFabProps) {
  const { colors, isDark } = useTheme();
  const { disabled, phase, images } = controller;
  // Preparing can outlast the picker, when the phase is already "idle". The button then shows a
  // spinner and takes no taps, because open itself checks only for a disabled form or a running
  // request.
  const isBusy = controller.isProcessing || controller.preparing;
  // Depends on disabled alone, so a busy button keeps its accent colour behind the spinner.
  const look = disabled
    ? { backgroundColor: colors.surface, borderColor: colors.border }
    : { backgroundColor: colors.accent, borderColor: isDark ? colors.link : colors.accent };
  return (
    <View className="absolute left-5 z-10" style={{ bottom: bottomOffset }}>
      <AnimatedPressable
        accessibilityRole="button"
        accessibilityLabel="پرکردن جادویی با صدا یا عکس"
        accessibilityHint="بگویید یا عکس سند را بدهید تا فیلدهای فرم پر شوند"
        aria-disabled={disabled}
        aria-busy={isBusy}
        disabled={disabled || isBusy}
        pressedScale={0.96}
        onPress={controller.open}
        className="size-14 items-center justify-center rounded-full border"
        style={[look, { boxShadow: "0 4px 12px rgba(0, 0, 0, 0.2)" }]}
      >
        {isBusy ? (
          <ActivityIndicator size="small" color={colors.accentForeground} />
        ) : (
          <Icon
            as={WandSparkles}
            size={ICON_SIZE.lg}
            color={disabled ? "mutedForeground" : "accentForeground"}
          />
        )}
      </AnimatedPressable>
      {phase === "idle" && images.length > 0 ? <PageBadge count={images.length} /> : null}
    </View>
  );
}

/** The number of photos that were added but not sent yet. */
function PageBadge({ count }: { count: number }) {
  // Appears only in the "idle" phase, for example after the user starts adding a second page and
  // closes the picker: the first photo is kept and the badge shows 1. It overlaps the corner of
  // the button, so it ignores touches and lets them reach the button.
  return (
    <View
      pointerEvents="none"
      className="absolute -top-1 -right-1 size-6 items-center justify-center rounded-full border border-border bg-background"
    >
      <Text className="font-num-medium text-[12px] leading-[18px] text-center text-accent">
        {toPersianNumber(count)}
      </Text>
    </View>
  );
}
