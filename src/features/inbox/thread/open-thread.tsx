import ContactRound from "lucide-react-native/icons/contact-round";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import MessageCircle from "lucide-react-native/icons/message-circle";
import { type ComponentProps, useCallback, useRef, useState } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { ConversationMessage, ConversationSummary } from "@/domain/inbox/records";
import { ImageZoomViewer } from "@/media/pictures/image-zoom-viewer";
import { MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { Icon, type IconComponent } from "@/ui/icon";
import { KeyboardAvoidingView } from "@/ui/keyboard";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useKeyboardHeight } from "@/ui/use-keyboard-height";
import { InboxHeader } from "../inbox-header";
import { useTags } from "../inbox-queries";
import { TagChips } from "../tags/tag-chips";
import { CHANNEL_LABELS, STATUS_LABELS, shownName } from "../texts";
import type { useInboxAccess } from "../use-inbox-access";
import { useSendMessage } from "../use-send-message";
import { useTeam } from "../use-team";
import { useThread } from "../use-thread";
import type { ComposerHandle } from "./composer";
import { ResponderBar } from "./responder-bar";
import { ThreadComposer } from "./thread-composer";
import { ThreadSheets } from "./thread-sheets";
import { ThreadTimeline } from "./thread-timeline";
import { useMarkRead } from "./use-mark-read";
import { useOpenSheet } from "./use-open-sheet";
import { useThreadActions } from "./use-thread-actions";

type OpenThreadProps = { summary: ConversationSummary; access: ReturnType<typeof useInboxAccess> };

export function OpenThread({ summary, access }: OpenThreadProps) {
  const { id } = summary;
  const { myAdminId, canReply } = access;
  const { colors } = useTheme();
  const team = useTeam();
  const tags = useTags();
  const thread = useThread(id);
  const sender = useSendMessage(id, myAdminId);
  const actions = useThreadActions(id, myAdminId, team.nameOf);
  const sheets = useOpenSheet();
  const composer = useRef<ComposerHandle>(null);
  const [image, setImage] = useState<string | null>(null);
  const onEndInSight = useMarkRead(id, thread, access);

  const retry = useCallback(
    ({ local }: ConversationMessage) => void (local && sender.send(local.retry)),
    [sender],
  );
  return (
    <KeyboardAvoidingView behavior="padding" style={{ flex: 1, backgroundColor: colors.background }}>
      <InboxHeader
        title={shownName(summary)}
        icon={MessageCircle}
        subtitle={[CHANNEL_LABELS[summary.channelKind], STATUS_LABELS[summary.status]]
          .filter(Boolean)
          .join(" · ")}
        actions={
          <>
            <HeaderButton icon={ContactRound} label="مشتری" onPress={() => sheets.open("contact")} />
            <HeaderButton icon={Ellipsis} label="کارهای گفتگو" onPress={() => sheets.open("actions")} />
          </>
        }
      />
      <Tags tagIds={summary.tagIds} byId={tags.byId} />
      <ResponderBar
        summary={summary}
        myAdminId={myAdminId}
        canReply={canReply}
        busy={actions.isBusy}
        nameOf={team.nameOf}
        onTakeOver={() => actions.changeResponder("take-over")}
        onRelease={() => actions.changeResponder("release")}
      />
      <ThreadTimeline
        thread={thread}
        myAdminId={myAdminId}
        nameOf={team.nameOf}
        onEndInSight={onEndInSight}
        onRetry={retry}
        onResendAsNew={canReply ? sender.resendAsNew : undefined}
        onOpenImage={setImage}
      />
      {canReply ? (
        <ThreadComposer
          ref={composer}
          conversationId={id}
          thread={thread}
          onSend={sender.sendNew}
          onOpenSheet={sheets.open}
        />
      ) : (
        <ReadOnlyFooter />
      )}
      <ThreadSheets
        summary={summary}
        access={access}
        members={team.members}
        tags={tags}
        sheets={sheets}
        actions={actions}
        sender={sender}
        onPickReply={(reply) => composer.current?.applySavedReply(reply)}
      />
      <ImageZoomViewer
        visible={image !== null}
        source={image ? { uri: image } : null}
        onClose={() => setImage(null)}
      />
    </KeyboardAvoidingView>
  );
}

/** Hidden while the user types, so that the customer's messages stay visible. */
function Tags({ tagIds, byId }: ComponentProps<typeof TagChips>) {
  const isTyping = useKeyboardHeight() > 0;
  if (isTyping || !tagIds?.some((tagId) => byId.has(tagId))) return null;
  return (
    <View className="border-b border-border px-4 py-2">
      <TagChips tagIds={tagIds} byId={byId} />
    </View>
  );
}

type HeaderButtonProps = { icon: IconComponent; label: string; onPress: () => void };

function HeaderButton({ icon, label, onPress }: HeaderButtonProps) {
  const { colors } = useTheme();
  return (
    <MobileScreenHeaderActionButton
      accessibilityLabel={label}
      hitSlop={2}
      onPress={onPress}
      style={{ borderRadius: 12, backgroundColor: colors.surface2 }}
    >
      <Icon as={icon} color="link" />
    </MobileScreenHeaderActionButton>
  );
}

function ReadOnlyFooter() {
  const { bottom } = useSafeAreaInsets();
  return (
    <View className="border-t border-border px-6 pt-3" style={{ paddingBottom: Math.max(bottom, 12) }}>
      <Text className="text-center text-[13px] text-muted-foreground">
        شما فقط می‌توانید این گفتگو را ببینید.
      </Text>
    </View>
  );
}
