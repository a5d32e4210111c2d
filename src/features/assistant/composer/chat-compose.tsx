import ArrowUp from "lucide-react-native/icons/arrow-up";
import Mic from "lucide-react-native/icons/mic";
import Square from "lucide-react-native/icons/square";
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from "react";
import { View } from "react-native";
import { AttachmentPicker } from "@/media/pictures/attachment-picker";
import { getDraftAssets } from "@/media/uploads/draft-assets";
import { useAfterCorrection } from "@/ui/form/use-after-correction";
import { haptic, withImpact } from "@/ui/haptic";
import { KeyboardStickyView } from "@/ui/keyboard";
import { useTheme } from "@/ui/theme/use-theme";
import { useDoubleTapGuard } from "@/ui/use-double-tap-guard";
import { BarcodePicker } from "../barcodes/barcode-picker";
import { BarcodePreview } from "../barcodes/barcode-preview";
import { useBarcodes } from "../barcodes/use-barcodes";
import { VoiceRecorderBar } from "../voice/voice-recorder-bar";
import { toVoiceSendAttachment, type VoiceSendInput } from "../voice/voice-send";
import { ComposeAddMenu } from "./compose-add-menu";
import { ComposeBackdrop } from "./compose-backdrop";
import { ComposeButton } from "./compose-button";
import { ComposeInput } from "./compose-input";
import { type ComposerNow, ComposeSession, type OnSend } from "./compose-session";
import { ComposerAttachments } from "./composer-attachments";
import { SuggestedPromptsRow, SuggestionChips } from "./suggestions";
import { useAssets } from "./use-assets";
import { useRoomBelow } from "./use-room-below";
import { type RecordedVoice, useVoiceMessage } from "./use-voice-message";
import { useWrittenText } from "./use-written-text";

/** A recording with the files and barcodes from the composer. */
export type ComposedVoice = Omit<VoiceSendInput, "chatId">;

type ChatComposeProps = {
  /** Undefined if the chat does not exist yet. */
  chatId?: string;
  onSend?: OnSend;
  onVoiceRecorded?: (voice: ComposedVoice) => void;
  disabled?: boolean;
  /** Disables only the button for recording. */
  isBusy?: boolean;
  /** The assistant is answering. */
  isStreaming?: boolean;
  onStopStreaming?: () => void;
  bottomOffset?: number;
  suggestedPrompts?: readonly unknown[];
  onSuggestedPromptPress?: (prompt: string) => void;
  hideDefaultSuggestions?: boolean;
  accessory?: ReactNode;
  /** Renders content above the input, such as an open question. It may read and clear the typed text. */
  decision?: (input: { text: string; clear: () => void }) => ReactNode;
  placeholder?: string;
  /** Lets the screen add padding at the end of the list that the composer overlays. */
  onHeightChange?: (height: number) => void;
};

/** The composer for messages to the assistant. It overlays the bottom of its screen. */
export function ChatCompose({
  chatId = "",
  onSend,
  onVoiceRecorded,
  disabled = false,
  isBusy = false,
  isStreaming = false,
  onStopStreaming,
  bottomOffset = 8,
  suggestedPrompts = [],
  onSuggestedPromptPress,
  hideDefaultSuggestions = false,
  accessory,
  decision,
  placeholder = "پیام بنویسید",
  onHeightChange,
}: ChatComposeProps) {
  const { colors } = useTheme();
  const room = useRoomBelow();
  const [text, setText] = useWrittenText(chatId);
  const [isPickerOpen, setIsPickerOpen] = useState(false);
  const [scanRequest, setScanRequest] = useState(0);
  const { assets, addAsset, removeAsset, retryAsset, clearAssets } = useAssets(chatId);
  const { barcodeCount, barcodeValues, addBarcode, clearBarcodes } = useBarcodes(chatId);
  const { session, isWaiting } = useComposeSession({ key: chatId, text, disabled, onSend }, setText);
  const pressSend = useAfterCorrection(session.pressSend);

  const handOver = (voice: RecordedVoice) => {
    if (!onVoiceRecorded) return;
    haptic.success();
    // Read from the store: `assets` may be outdated, since uploads continue while the recorder is stopping.
    const attachments = getDraftAssets(chatId).map(toVoiceSendAttachment);
    onVoiceRecorded({ ...voice, attachments, barcodes: barcodeValues });
    clearAssets();
    clearBarcodes();
  };
  const voice = useVoiceMessage(handOver);

  const choosePrompt = (prompt: string) => {
    const chosen = prompt.trim();
    if (!chosen) return;
    if (onSuggestedPromptPress) onSuggestedPromptPress(chosen);
    else setText(prompt);
  };
  const hasText = Boolean(text.trim());
  const hasContent = hasText || assets.length > 0 || barcodeCount > 0;
  const isQuiet = voice.startedAt === null;

  const upperRow = () => {
    const question = decision?.({ text, clear: () => setText("") }) ?? accessory;
    if (question) return <View className="px-4">{question}</View>;
    if (suggestedPrompts.length > 0) {
      return (
        <SuggestedPromptsRow suggestions={suggestedPrompts} disabled={disabled} onSelect={choosePrompt} />
      );
    }
    // No default prompts once text is typed: a tap on a prompt could replace the text.
    return hideDefaultSuggestions || hasText ? null : (
      <SuggestionChips disabled={disabled} onSelect={choosePrompt} />
    );
  };

  return (
    <>
      <View
        ref={room.foot}
        onLayout={room.measure}
        pointerEvents="none"
        className="absolute bottom-0 h-px w-px"
      />
      <KeyboardStickyView
        offset={{ opened: room.covered + room.free }}
        style={FOOT}
        pointerEvents="box-none"
        onLayout={({ nativeEvent }) => onHeightChange?.(nativeEvent.layout.height)}
      >
        <ComposeBackdrop background={colors.background} bottom={0} />
        <View className="gap-2.5 pt-1" style={{ paddingBottom: room.free + bottomOffset }}>
          {isQuiet ? upperRow() : null}
          <ComposerAttachments
            assets={assets}
            onRetry={retryAsset}
            onRemove={(id) => {
              session.endWait();
              removeAsset(id);
            }}
            trailing={barcodeCount > 0 ? <BarcodePreview chatId={chatId} /> : null}
          />
          <View
            className="mx-4 flex-row-reverse items-end gap-1 rounded-[26px] border border-border bg-surface p-1.5 shadow-surface"
            style={!isQuiet && { backgroundColor: colors.accentSoft }}
          >
            {voice.startedAt !== null ? (
              <VoiceRecorderBar
                startedAt={voice.startedAt}
                subscribeLevel={voice.subscribeLevel}
                onCancel={voice.cancel}
                onSend={voice.send}
              />
            ) : (
              <>
                <ComposeAddMenu
                  disabled={disabled || isWaiting}
                  onPickAttachment={() => setIsPickerOpen(true)}
                  onScanBarcode={() => setScanRequest((count) => count + 1)}
                />
                <ComposeInput
                  text={text}
                  onChangeText={setText}
                  placeholder={placeholder}
                  editable={!disabled && !isWaiting}
                />
                {hasText ? null : (
                  <IgnoresDoubleTap key={`${isStreaming} ${hasContent}`}>
                    {isStreaming ? (
                      <ComposeButton
                        isFilled
                        icon={Square}
                        label="توقف پاسخ"
                        disabled={!onStopStreaming}
                        onPress={withImpact(() => onStopStreaming?.())}
                      />
                    ) : (
                      <ComposeButton
                        icon={Mic}
                        label="ضبط پیام صوتی"
                        disabled={disabled || isBusy || isWaiting}
                        onPress={voice.start}
                      />
                    )}
                  </IgnoresDoubleTap>
                )}
                {hasContent ? (
                  <ComposeButton
                    isMain
                    icon={ArrowUp}
                    label={isWaiting ? "پس از آپلود پیوست ارسال می‌شود؛ برای لغو بزنید" : "ارسال پیام"}
                    isBusy={isWaiting}
                    disabled={disabled || !onSend}
                    onPress={pressSend}
                  />
                ) : null}
              </>
            )}
          </View>
        </View>
      </KeyboardStickyView>
      <AttachmentPicker
        open={isPickerOpen}
        onOpenChange={setIsPickerOpen}
        disabled={disabled}
        onAttachmentSelect={({ uri, name, mimeType, size }) => {
          haptic.selection();
          addAsset({ uri, name, mimeType, size });
        }}
      />
      <BarcodePicker
        openRequest={scanRequest}
        disabled={disabled}
        onBarcodeScanned={(value, type) => {
          haptic.success();
          addBarcode(value, type);
        }}
      />
    </>
  );
}

/** Ignores the second tap of a double tap: the button inside appears where the user may just have tapped another. */
const IgnoresDoubleTap = ({ children }: { children: ReactNode }) => (
  <View pointerEvents={useDoubleTapGuard()}>{children}</View>
);

const FOOT = { position: "absolute", right: 0, bottom: 0, left: 0 } as const;

/** The session waits for uploads across many renders, so it reads the latest state of the composer from a ref. */
function useComposeSession(now: ComposerNow, setText: (change: (text: string) => string) => void) {
  const [isWaiting, setIsWaiting] = useState(false);
  const latest = useRef({ ...now, setText });
  useLayoutEffect(() => {
    latest.current = { ...now, setText };
  });
  const [session] = useState(
    () =>
      new ComposeSession({
        now: () => latest.current,
        setText: (change) => latest.current.setText(change),
        setWaiting: setIsWaiting,
      }),
  );
  useEffect(() => session.leave, [session]);
  return { session, isWaiting };
}
