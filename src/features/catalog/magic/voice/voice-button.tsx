/*
 * Shows the floating microphone button and the panels above it. Touches arrive through
 * `useHoldGesture` and screen reader actions through `activate`; both end in calls on the session
 * from `useVoiceCapture`, whose state decides what is drawn. A recording panel appears while the
 * session is active, and a retry panel when a recording is kept after a failure. Lost touches,
 * interruptions, touches elsewhere and the panel's cancel button all go through `abort`.
 */
import CircleAlert from "lucide-react-native/icons/circle-alert";
import Mic from "lucide-react-native/icons/mic";
import Square from "lucide-react-native/icons/square";
import { useEffect, useEffectEvent, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { AppButton } from "@/ui/app-button";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { countNextTap } from "@/ui/second-tap-cover";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { Toast } from "@/ui/toast";
import { RecordingPanel } from "./recording-panel";
import { useHoldGesture } from "./use-hold-gesture";
import { useInterruptions, useScreenReader } from "./use-interruptions";
import { useVoiceCapture } from "./use-voice-capture";

type ProductMagicVoiceButtonProps = {
  disabled?: boolean;
  /** Whether the form is processing a request, even one that this button did not start. */
  processing?: boolean;
  /** If it rejects, the recording is kept for a retry. */
  onVoiceReady: (uri: string) => Promise<void>;
  /**
   * Gets true from the preparation until the recording has stopped. It also gets false on mount
   * and on unmount.
   */
  onRecordingChange?: (isRecording: boolean) => void;
};

/** Records while held, and sends when released. With a screen reader, one activation starts and the next one sends. */
export function ProductMagicVoiceButton({
  disabled = false,
  processing = false,
  onVoiceReady,
  onRecordingChange,
}: ProductMagicVoiceButtonProps) {
  const { colors } = useTheme();
  const bottomInset = useSafeAreaInsets().bottom;
  const isScreenReaderOn = useScreenReader();
  const { state, session, isTooLong, ...readings } = useVoiceCapture(onVoiceReady);
  const { phase, message, retryUri } = state;
  const isRecording = phase === "recording";
  // Includes the steps before and after the recording, so the panel stays in place through all
  // three. It closes once processing begins.
  const isActive = isRecording || phase === "starting" || phase === "stopping";
  const isProcessing = processing || phase === "processing";
  const isBusy = isProcessing || phase === "starting" || phase === "stopping";
  // Processing wins over a kept recording, so the retry panel is hidden while a request runs.
  const hasFailed = !isProcessing && retryUri !== null;
  // A kept recording has to be retried or discarded before a new one can start.
  const mayStart = !disabled && !isProcessing && retryUri === null;

  // With a screen reader on, the gesture is off and `activate` takes its place. `isEnabled` is
  // only asked when a touch begins, so the phase leaving "idle" does not end the touch that
  // started the recording.
  const hold = useHoldGesture({
    isEnabled: mayStart && !isScreenReaderOn && phase === "idle",
    onHold: () => void session.current?.start(),
    // A tap is lifted before the hold timer fires, so `start` was not called for it. It shows the
    // hint about holding instead.
    onLift: ({ isTap, isCancelled }) => {
      void session.current?.release(isCancelled);
      if (isTap) session.current?.showHoldHint();
    },
    // `abort` is declared below and itself uses `hold`. The arrow function looks it up only when
    // called, after both have been set.
    onLost: () => abort(),
  });
  // The order matters for a press that is still waiting to count as a hold: `letGo` stops its
  // timer, so no recording can start after the cancel. `release(true)` then cancels what is
  // already under way.
  const abort = () => {
    hold.letGo();
    void session.current?.release(true);
  };
  // While the session is starting or stopping, another activation calls `release` rather than
  // `start`. While a kept recording waits, it does nothing.
  const activate = () => {
    if (isActive) void session.current?.release();
    else if (mayStart) void session.current?.start();
  };

  // `isDown` covers the first moments of a press, when the phase is still "idle" but the hold
  // timer is running. Leaving the app aborts in either case. A back press with nothing to stop
  // returns false, so it goes on to its usual effect.
  useInterruptions((isBack) => {
    const stopsSomething = hold.isDown() || isActive;
    if (stopsSomething || !isBack) abort();
    return stopsSomething;
  });
  // At the limit, the recording ends although the finger may still be down. It is sent, unless the
  // finger has already slid far enough to cancel.
  useEffect(() => {
    if (isTooLong) void session.current?.release(hold.isCancelArmed);
  }, [isTooLong, hold.isCancelArmed, session]);
  // A message without a kept recording becomes a toast and is dismissed at once, so it is shown a
  // single time. With a kept recording, it stays in the state, because the retry panel displays
  // it.
  useEffect(() => {
    if (!message || retryUri || isProcessing || isActive) return;
    Toast.show({ type: "info", text1: message });
    session.current?.dismissMessage();
  }, [message, retryUri, isProcessing, isActive, session]);

  // Reads the latest callback, so a parent that passes a new function on each render does not
  // trigger the effects below.
  const tellRecording = useEffectEvent((isOn: boolean) => onRecordingChange?.(isOn));
  useEffect(() => tellRecording(isActive), [isActive]);
  // Kept apart from the effect above because its cleanup must run on unmount only. It tells the
  // parent that the recording is over if the button disappears in the middle of one.
  useEffect(() => () => tellRecording(false), []);

  // The invisible cover fills the parent while the session is active, and lifting a finger from it
  // aborts. It comes first, so the panel and the button lie above it, and "box-none" lets touches
  // beside them fall through to it.
  return (
    <>
      {isActive ? <View aria-hidden style={StyleSheet.absoluteFill} onTouchEnd={abort} /> : null}
      <View
        pointerEvents="box-none"
        className="absolute inset-x-5 items-center gap-3"
        style={{ bottom: bottomInset + 80 }}
      >
        {isActive ? (
          <RecordingPanel
            {...readings}
            phase={phase}
            isCancelArmed={hold.isCancelArmed}
            isScreenReaderOn={isScreenReaderOn}
            onCancel={abort}
          />
        ) : null}
        {hasFailed ? (
          <RetryPanel
            message={message}
            disabled={disabled}
            onRetry={() => void session.current?.retry()}
            onDiscard={() => session.current?.discard()}
          />
        ) : null}
        <View
          {...hold.handlers}
          // After a tap, which is too short to record, people may hold the button at once.
          onTouchStart={countNextTap}
          accessible
          accessibilityRole="button"
          accessibilityLabel={
            isProcessing
              ? "در حال پردازش صدا"
              : hasFailed
                ? "پردازش صدا ناموفق بود"
                : isRecording
                  ? "پایان ضبط و ارسال صدا"
                  : "تکمیل محصول با صدا"
          }
          accessibilityHint={
            hasFailed
              ? "از پنل هشدار، تلاش دوباره یا حذف صدا را انتخاب کنید."
              : isScreenReaderOn
                ? "برای شروع و پایان ضبط، دو بار ضربه بزنید."
                : "برای ضبط نگه دارید. برای ارسال رها کنید. برای لغو به راست بکشید."
          }
          aria-disabled={!isActive && !mayStart}
          aria-busy={isBusy}
          accessibilityActions={ACTIONS}
          // Called by iOS for a screen reader's double tap. Android calls the action "activate" instead.
          onAccessibilityTap={activate}
          onAccessibilityAction={({ nativeEvent }) =>
            nativeEvent.actionName === "cancel" ? abort() : activate()
          }
          className="size-[60px] items-center justify-center rounded-full border border-border shadow-md"
          style={[
            { backgroundColor: hasFailed ? colors.warning : isActive ? colors.accent : colors.surface },
            STAYS_UNDER_FINGER,
          ]}
        >
          {isBusy ? (
            <ActivityIndicator color={isActive ? colors.accentForeground : colors.accent} />
          ) : (
            <Icon
              as={hasFailed ? CircleAlert : isRecording && isScreenReaderOn ? Square : Mic}
              size={ICON_SIZE.lg}
              color={
                hasFailed
                  ? "warningForeground"
                  : isActive
                    ? "accentForeground"
                    : mayStart
                      ? "accent"
                      : "mutedForeground"
              }
            />
          )}
        </View>
      </View>
    </>
  );
}

/**
 * "cancel" gives screen reader users a way to cancel from the button itself, without the slide.
 */
const ACTIONS = [{ name: "activate" }, { name: "cancel", label: "لغو ضبط" }];
// Without these styles, a browser would select text or scroll while the button is held.
const STAYS_UNDER_FINGER = { userSelect: "none", touchAction: "none" } as object;

type RetryPanelProps = { message: string; disabled: boolean; onRetry: () => void; onDiscard: () => void };

/**
 * A retry starts at once, but discarding asks first, since the description would have to be
 * recorded again. Only the retry follows `disabled`: an unwanted recording can still be discarded
 * while the form is disabled.
 */
function RetryPanel({ message, disabled, onRetry, onDiscard }: RetryPanelProps) {
  const [isAsking, setAsking] = useState(false);
  return (
    <View className="w-full max-w-[340px] gap-3 rounded-2xl border border-warning bg-surface p-4 shadow-lg">
      <Text selectable accessibilityLiveRegion="polite" className="text-warning-text">
        {message}
      </Text>
      <View className="flex-row-reverse gap-2">
        <AppButton className="flex-1" label="تلاش دوباره" disabled={disabled} onPress={onRetry} />
        <AppButton className="flex-1" variant="remove" label="حذف صدا" onPress={() => setAsking(true)} />
      </View>
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setAsking}
        title="صدای ضبط‌شده کنار گذاشته شود؟"
        description="برای تکمیل دوباره باید توضیحات را ضبط کنید."
        confirmLabel="کنار گذاشتن"
        cancelLabel="نگه داشتن"
        confirmTone="danger"
        dismissible={false}
        onConfirm={onDiscard}
      />
    </View>
  );
}
