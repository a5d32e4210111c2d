/*
 * Draws a labelled row for one document and pushes its preview route when pressed. The kind serves
 * twice, as the key of the label and as a segment of the route.
 */
import { type Href, router } from "expo-router";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { Pressable } from "react-native";
import { CHAT_DOCUMENT_LABELS, type ChatDocument } from "@/domain/assistant/documents";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

/** A button for a document that the assistant has created or changed. The document opens over the chat. */
export function ChatDocumentCard({ document: { kind, id } }: { document: ChatDocument }) {
  const label = CHAT_DOCUMENT_LABELS[kind];
  // The id is percent-encoded, so `a/b` becomes `a%2Fb` and stays one path segment. The cast makes
  // the type checker accept a path built at run time.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`پیش‌نمایش ${label}`}
      onPress={withSelection(() => router.push(`/chat/document/${kind}/${encodeURIComponent(id)}` as Href))}
      className="mt-2 min-h-[52px] w-full flex-row-reverse items-center gap-2 rounded-2xl border border-border bg-surface px-4 active:opacity-60"
    >
      <Text numberOfLines={1} className="flex-1 font-medium">
        {label}
      </Text>
      <Text className="text-[13px] text-muted-foreground">پیش‌نمایش</Text>
      <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
    </Pressable>
  );
}
