import { useLocalSearchParams } from "expo-router";
import MessageCircle from "lucide-react-native/icons/message-circle";
import { ActivityIndicator, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { useTheme } from "@/ui/theme/use-theme";
import { InboxHeader } from "../inbox-header";
import { isConversationId, useConversation } from "../inbox-queries";
import { EmptyState } from "../list/empty-state";
import { useInboxAccess } from "../use-inbox-access";
import { OpenThread } from "./open-thread";

/** One conversation with a customer. */
export function ThreadScreen() {
  const { conversationId } = useLocalSearchParams<{ conversationId: string }>();
  const id = Number(conversationId);
  const access = useInboxAccess();
  const { data: summary, error, refetch } = useConversation(id, access.ready && access.canView);
  if (summary && access.canView) return <OpenThread key={id} summary={summary} access={access} />;
  return (
    <View className="flex-1 bg-background">
      <InboxHeader title="گفتگو" icon={MessageCircle} />
      <NoThread
        isRefused={access.ready && !access.canView}
        error={isConversationId(id) ? error : new Error("این گفتگو پیدا نشد.")}
        onRetry={isConversationId(id) ? () => void refetch() : undefined}
      />
    </View>
  );
}

type NoThreadProps = { isRefused: boolean; error: unknown; onRetry?: () => void };

function NoThread({ isRefused, error, onRetry }: NoThreadProps) {
  const { colors } = useTheme();
  if (isRefused) {
    return (
      <EmptyState
        title="دسترسی به گفتگوها ندارید"
        text="از مالک فروشگاه بخواهید دسترسی «دیدن گفتگوها» را بدهد."
      />
    );
  }
  if (!error) return <ActivityIndicator color={colors.link} className="py-16" />;
  return (
    <EmptyState
      title="گفتگو بارگذاری نشد"
      text={getUserFacingErrorMessage(error, "ارتباط با سرور برقرار نشد. دوباره تلاش کنید.")}
      actionLabel="تلاش مجدد"
      onAction={onRetry}
    />
  );
}
