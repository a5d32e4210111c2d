/*
 * Renders a user's message, whether it is typed, a stored voice message or one still being sent. A
 * voice message gets a player above its text, and its audio asset is taken out of the assets shown
 * below. While the store holds the send, the player and body come from there; once that entry is
 * gone, the same bubble falls back to the stored asset and the `text` prop.
 */
import { memo, useMemo } from "react";
import { useWindowDimensions, View } from "react-native";
import type { AssetPreview, VoiceRecord } from "@/domain/assistant/asset";
import { VoiceNote } from "@/media/sound/voice-note";
import { useTheme } from "@/ui/theme/use-theme";
import { useVoiceSendStore } from "../../voice/voice-send-store";
import { findVoiceAsset } from "../assets/find-voice-asset";
import { MessageAssets } from "../assets/message-assets";
import { MarkdownText } from "../markdown/markdown-text";
import { PendingAttachments } from "./pending-attachments";
import { PendingVoiceBody } from "./pending-voice-body";
import { pendingVoice, spokenText, storedVoice } from "./voice-parts";

type UserMessageBubbleProps = {
  text: string;
  assets?: AssetPreview[];
  voice?: VoiceRecord | null;
  isVoiceMessage?: boolean;
  /** Only for a voice message that is still being sent: its id in `useVoiceSendStore`. */
  voiceSendId?: string;
};

/**
 * One shared array, because a new default on each render would defeat the memos that depend on
 * `assets`.
 */
const NO_ASSETS: AssetPreview[] = [];

export const UserMessageBubble = memo(function UserMessageBubble({
  text,
  assets = NO_ASSETS,
  voice,
  isVoiceMessage = false,
  voiceSendId,
}: UserMessageBubbleProps) {
  const { colors, isDark } = useTheme();
  // On a window 400 wide, the bubble grows to at most 328.
  const maxWidth = useWindowDimensions().width * 0.82;
  // Selects a single send, so progress of other voice messages does not rerender this bubble.
  const send = useVoiceSendStore(({ sends }) => (voiceSendId ? sends[voiceSendId] : undefined));
  const voiceAsset = useMemo(
    () => findVoiceAsset(assets, Boolean(voice) || isVoiceMessage),
    [assets, voice, isVoiceMessage],
  );
  // Compares by reference, so `voiceAsset` has to be an element of `assets` to be left out.
  const others = useMemo(() => assets.filter((asset) => asset !== voiceAsset), [assets, voiceAsset]);
  const note = useMemo(() => {
    // The pending send takes precedence, since its local file can be played before the upload
    // ends.
    if (send) return pendingVoice(send);
    return voiceAsset ? storedVoice(voiceAsset, voice) : null;
  }, [send, voiceAsset, voice]);
  const ground = isDark ? colors.surface2 : colors.surface;
  const words = note ? spokenText(text) : text;
  return (
    <View
      className={`self-end rounded-[20px] px-4 ${note ? "min-w-[248px] gap-2.5 py-3" : "gap-2 py-2"}`}
      style={{ maxWidth, backgroundColor: ground }}
    >
      {note ? <VoiceNote {...note} ink={colors.foreground} fill={ground} /> : null}
      {send ? (
        <>
          <PendingVoiceBody send={send} />
          {send.attachments.length > 0 ? <PendingAttachments send={send} /> : null}
        </>
      ) : (
        <MarkdownText>{words}</MarkdownText>
      )}
      {others.length > 0 ? <MessageAssets assets={others} /> : null}
    </View>
  );
});
UserMessageBubble.displayName = "UserMessageBubble";
