/*
 * Draws a voice message's attachments as a wrapping row of tiles. The outer component works out
 * one flag for each tile, true while the message is uploading and that attachment has no asset
 * info yet. That flag drives the tile's label, dimming and spinner together, so one attachment can
 * finish while its neighbours still spin.
 */
import { Image } from "expo-image";
import File from "lucide-react-native/icons/file";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { Icon } from "@/ui/icon";
import { useTheme } from "@/ui/theme/use-theme";
import type { VoiceSend, VoiceSendAttachment } from "../../voice/voice-send";

/** The files that are sent with a voice message. */
export const PendingAttachments = ({ send: { status, attachments } }: { send: VoiceSend }) => (
  <View className="flex-row-reverse flex-wrap gap-1.5">
    {attachments.map((attachment) => (
      <PendingAttachment
        key={attachment.localId}
        attachment={attachment}
        uploading={status === "uploading" && !attachment.assetInfo}
      />
    ))}
  </View>
);

type PendingAttachmentProps = { attachment: VoiceSendAttachment; uploading: boolean };

/**
 * An uploading image stays visible but dimmed under the spinner, while another file drops its
 * icon, which would share the centre with the spinner. A missing MIME type counts as a file.
 */
function PendingAttachment({ attachment: { name, mimeType, uri }, uploading }: PendingAttachmentProps) {
  const { colors } = useTheme();
  return (
    <View
      accessible
      accessibilityLabel={uploading ? `${name}، در حال آپلود` : name}
      className="size-[70px] items-center justify-center overflow-hidden rounded-lg bg-surface-tertiary"
    >
      {mimeType?.startsWith("image/") ? (
        <Image source={{ uri }} style={[StyleSheet.absoluteFill, uploading && DIMMED]} />
      ) : uploading ? null : (
        <Icon as={File} color="mutedForeground" />
      )}
      {uploading ? (
        <View className="absolute inset-0 items-center justify-center">
          <ActivityIndicator size="small" color={colors.mutedForeground} />
        </View>
      ) : null}
    </View>
  );
}

const DIMMED = { opacity: 0.45 };
