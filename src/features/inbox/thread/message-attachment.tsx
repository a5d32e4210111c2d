import { Image } from "expo-image";
import Clock from "lucide-react-native/icons/clock";
import File from "lucide-react-native/icons/file";
import { useMemo } from "react";
import { Pressable, View } from "react-native";
import type { MessageAttachment } from "@/domain/inbox/records";
import { plainText } from "@/domain/text/pasted";
import { VoiceNote } from "@/media/sound/voice-note";
import { openWebLink } from "@/ui/external-link";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { attachmentLabel } from "../texts";
import { placeholderPeaks } from "./placeholder-peaks";

const FADE_MS = 140;

type AttachmentProps = {
  attachment: MessageAttachment;
  /** URI of the local copy, used until the server's copy has a URL. */
  previewUri?: string | null;
  /** Gives each recording a different placeholder waveform. */
  seed: string;
  width: number;
  isOutbound: boolean;
  onOpenImage: (address: string) => void;
};

export function AttachmentView({
  attachment,
  previewUri,
  seed,
  width,
  isOutbound,
  onOpenImage,
}: AttachmentProps) {
  const { colors } = useTheme();
  const peaks = useMemo(() => placeholderPeaks(seed), [seed]);
  const { kind, status, url, durationSeconds } = attachment;
  const address = url || previewUri;
  const isReady = address && status !== "PENDING";
  if (isReady && (kind === "image" || kind === "sticker")) {
    return (
      <Pressable
        accessibilityRole="imagebutton"
        accessibilityLabel="نمایش تصویر"
        onPress={() => onOpenImage(address)}
      >
        <Image
          source={{ uri: address }}
          contentFit="cover"
          transition={FADE_MS}
          recyclingKey={address}
          style={{ width, height: 220, borderRadius: 14 }}
        />
      </Pressable>
    );
  }
  if (isReady && (kind === "voice" || kind === "audio")) {
    return (
      <View className="min-w-[220px] px-2 py-1">
        <VoiceNote
          source={address}
          durationMs={durationSeconds ? durationSeconds * 1000 : null}
          peaks={peaks}
          ink={isOutbound ? colors.accentForeground : colors.foreground}
          fill={isOutbound ? colors.accent : colors.surface}
        />
      </View>
    );
  }
  return <FileRow attachment={attachment} address={address} isOutbound={isOutbound} />;
}

type FileRowProps = Pick<AttachmentProps, "attachment" | "isOutbound"> & { address?: string | null };

function FileRow({ attachment: { kind, status, fileName }, address, isOutbound }: FileRowProps) {
  const { colors } = useTheme();
  const label = attachmentLabel(kind);
  // `plainText` removes direction marks, which could reverse part of a name and make a program look like a picture.
  const name = plainText(fileName ?? "") || label;
  const isPending = status === "PENDING";
  const ink = isOutbound ? colors.accentForeground : colors.foreground;
  const text = {
    FAILED: `${label} دریافت نشد`,
    PENDING: `در حال دریافت ${label}…`,
    READY: name,
  }[status];
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={name}
      aria-disabled={!address}
      disabled={!address}
      onPress={() => void openWebLink(address ?? "")}
      className="min-h-11 flex-row-reverse items-center gap-2 rounded-xl border px-3 active:opacity-70"
      style={{ borderColor: isOutbound ? colors.accentForeground : colors.border }}
    >
      <Icon as={isPending ? Clock : File} size={ICON_SIZE.sm} color={ink} />
      <Text numberOfLines={1} ellipsizeMode="middle" className="shrink text-[13px]" style={{ color: ink }}>
        {text ?? name}
      </Text>
    </Pressable>
  );
}
