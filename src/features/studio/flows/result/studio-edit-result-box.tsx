/*
 * Collects a short text, typed or dictated, and hands it trimmed to `onSubmit`. Typing and
 * dictation write to the same `prompt` state, and `send` empties it only after `onSubmit` resolves
 * to true. The parent reports work in progress through `busy`, which locks the input, the voice
 * button and the send button together.
 */
import ArrowUp from "lucide-react-native/icons/arrow-up";
import { useRef, useState } from "react";
import { ActivityIndicator, Pressable, TextInput, View } from "react-native";
import { Icon } from "@/ui/icon";
import { useSheetInputStyle } from "@/ui/sheet/sheet";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { StudioVoicePromptButton } from "../studio-voice-prompt-button";

/**
 * Counted after trimming, so " a " has length 1 and cannot be sent.
 */
const MIN_LENGTH = 2;

type StudioEditResultBoxProps = {
  /** Resolves to whether the server accepted the change. If not, `onSubmit` itself has shown the error. */
  onSubmit: (prompt: string) => Promise<boolean>;
  /**
   * Locks the box just as `disabled` does, but also shows the spinner and keeps the accent colour.
   */
  busy: boolean;
  disabled?: boolean;
};

/** Lets the user type or dictate a change to a finished picture. */
export function StudioEditResultBox({ onSubmit, busy, disabled = false }: StudioEditResultBoxProps) {
  const { colors } = useTheme();
  const inputStyle = useSheetInputStyle();
  const [prompt, setPrompt] = useState("");
  // A ref changes at once, while `busy` arrives only with a later render. Without it, two quick
  // presses in the same render could both send.
  const isSending = useRef(false);
  const isLocked = busy || disabled;
  const canSend = prompt.trim().length >= MIN_LENGTH && !isLocked;

  const send = async () => {
    if (!canSend || isSending.current) return;
    isSending.current = true;
    try {
      // A refused change leaves the text in place, so the user can send it again without retyping.
      if (await onSubmit(prompt.trim())) setPrompt("");
    } finally {
      // Runs even if `onSubmit` throws. Otherwise the ref would stay true and block every later
      // send.
      isSending.current = false;
    }
  };

  // `canSend` is false while busy, so `busy` is tested as well to keep the spinner in the colour
  // that fits the accent background.
  const color = canSend || busy ? colors.accentForeground : colors.mutedForeground;
  return (
    <View className="mx-5 gap-3 rounded-2xl border border-border bg-surface-secondary p-4">
      <Text className="font-medium">اصلاح همین تصویر</Text>
      <View className="flex-row-reverse items-end gap-2">
        <TextInput
          accessibilityLabel="تغییری که می‌خواهید"
          placeholder="مثلاً سایه را کمرنگ‌تر کن یا نور را گرم‌تر کن"
          placeholderTextColor={colors.mutedForeground}
          value={prompt}
          onChangeText={setPrompt}
          editable={!isLocked}
          multiline
          maxLength={500}
          style={[inputStyle, { flex: 1, minHeight: 46, maxHeight: 120, backgroundColor: colors.surface }]}
        />
        <StudioVoicePromptButton
          disabled={isLocked}
          onTranscript={(spoken) =>
            setPrompt((typed) => (typed.trim() ? `${typed.trim()} ${spoken}` : spoken))
          }
        />
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="اعمال تغییر"
          aria-disabled={!canSend}
          aria-busy={busy}
          disabled={!canSend}
          onPress={() => void send()}
          className="h-11 w-11 items-center justify-center rounded-full active:opacity-80"
          style={{ backgroundColor: canSend || busy ? colors.accent : colors.surface3 }}
        >
          {busy ? <ActivityIndicator size="small" color={color} /> : <Icon as={ArrowUp} color={color} />}
        </Pressable>
      </View>
      <Text className="text-[12px] text-muted-foreground">
        محصول همان می‌ماند؛ فقط چیزی که می‌گویید عوض می‌شود.
      </Text>
    </View>
  );
}
