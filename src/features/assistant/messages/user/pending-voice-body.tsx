/*
 * Turns the state of a voice message that is being sent into the body of its bubble. Uploading and
 * failed messages get their own layouts, whose buttons act on the send store by the message's id.
 * Any other status falls through to the text, so the body stays the same while the message goes
 * from ready to sent.
 */
import { ActivityIndicator, Pressable, View } from "react-native";
import { withScannedBarcodes } from "@/domain/assistant/message-content";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { VoiceSend } from "../../voice/voice-send";
import { useVoiceSendStore } from "../../voice/voice-send-store";
import { MarkdownText } from "../markdown/markdown-text";

/** Shows a voice message's upload progress, its error or, once uploaded, its transcript and the scanned barcodes. */
export function PendingVoiceBody({ send }: { send: VoiceSend }) {
  // Reads the actions without subscribing, as the store never replaces them; new message data
  // arrives through the `send` prop.
  const { cancel, retry } = useVoiceSendStore.getState();
  const { id, status, transcript = "", isNative, barcodes } = send;
  if (status === "uploading") return <UploadLine text={uploadText(send)} onCancel={() => cancel(id)} />;
  if (status === "failed") {
    return (
      <View className="items-end gap-2">
        <Text className="text-[13px]">{send.error || "ارسال پیام صوتی ناموفق بود"}</Text>
        <View className="flex-row-reverse gap-2">
          <SmallButton outlined label="تلاش دوباره" onPress={() => retry(id)} />
          <SmallButton label="حذف" onPress={() => cancel(id)} />
        </View>
      </View>
    );
  }
  // A native message passes an empty transcript, so only its barcodes can add text here.
  return <MarkdownText>{withScannedBarcodes(isNative ? "" : transcript, barcodes)}</MarkdownText>;
}

/**
 * Slowness wins over the other texts. An `assetId` means that the voice itself is already stored,
 * so what is still uploading can only be attachments.
 */
function uploadText({ slow, assetId }: VoiceSend): string {
  if (slow) return "کمی بیشتر از معمول طول می‌کشد…";
  return assetId ? "در حال آپلود پیوست…" : "در حال تبدیل به متن…";
}

/**
 * The text is cut to one line and may shrink, which leaves room for the cancel button. That
 * button's negative vertical margins keep its large touch area from making the row taller.
 */
function UploadLine({ text, onCancel }: { text: string; onCancel: () => void }) {
  const { colors } = useTheme();
  return (
    <View className="flex-row-reverse items-center gap-2">
      <ActivityIndicator size="small" color={colors.foreground} />
      <Text numberOfLines={1} className="min-w-0 flex-1 text-[13px]">
        {text}
      </Text>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="لغو ارسال پیام صوتی"
        onPress={onCancel}
        className="-my-2.5 size-10 items-center justify-center active:opacity-60"
      >
        <Text className="font-medium text-[13px]">لغو</Text>
      </Pressable>
    </View>
  );
}

type SmallButtonProps = { label: string; outlined?: boolean; onPress: () => void };

const SmallButton = ({ label, outlined = false, onPress }: SmallButtonProps) => (
  <Pressable
    accessibilityRole="button"
    onPress={onPress}
    className={cn(
      "min-h-10 justify-center rounded-lg px-3 active:opacity-60",
      outlined && "border border-foreground",
    )}
  >
    <Text className="font-medium text-[13px]">{label}</Text>
  </Pressable>
);
