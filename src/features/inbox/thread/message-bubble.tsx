import CircleAlert from "lucide-react-native/icons/circle-alert";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { memo } from "react";
import { Pressable, useWindowDimensions, View } from "react-native";
import { formatClock } from "@/domain/dates/format-jalali";
import type { ConversationMessage } from "@/domain/inbox/records";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { inOrder } from "@/ui/in-order";
import { Text } from "@/ui/text";
import { deliveryLabel, isUncertain } from "../texts";
import { CheckoutLinkView } from "./checkout-link-view";
import { AttachmentView } from "./message-attachment";
import { MessageButtonsView } from "./message-buttons";
import { ProductCardsRow, ProductCardView } from "./product-cards";

type MessageBubbleProps = {
  message: ConversationMessage;
  authorName: string;
  onRetry?: (message: ConversationMessage) => void;
  onResendAsNew?: (message: ConversationMessage) => void;
  onOpenImage: (address: string) => void;
};

const WIDEST = 420;
const PADDING = 4;

/** One message. If the shop sent it, a line below the bubble shows the author and the delivery status. */
export const MessageBubble = memo(function MessageBubble(props: MessageBubbleProps) {
  const { message, onOpenImage } = props;
  const maxWidth = Math.min(useWindowDimensions().width * 0.78, WIDEST);
  const isOutbound = message.direction === "OUTBOUND";
  return (
    <View className={cn("gap-1", isOutbound ? "items-end" : "items-start")}>
      <View
        className={cn(
          "rounded-[18px] border",
          isOutbound
            ? "rounded-br-[6px] border-accent bg-accent"
            : "rounded-bl-[6px] border-border bg-surface",
        )}
        style={{ maxWidth, padding: PADDING - 1, opacity: message.local?.state === "sending" ? 0.75 : 1 }}
      >
        <BubbleContent message={message} width={maxWidth - 2 * PADDING} onOpenImage={onOpenImage} />
        <Text
          className={cn(
            "px-2 text-left font-num text-[11px] leading-[18px]",
            isOutbound ? "text-accent-foreground" : "text-muted-foreground",
          )}
        >
          {formatClock(message.createdAt)}
        </Text>
      </View>
      {isOutbound ? <StatusLine {...props} /> : null}
    </View>
  );
});

type BubbleContentProps = Pick<MessageBubbleProps, "message" | "onOpenImage"> & { width: number };

function BubbleContent({ message, width, onOpenImage }: BubbleContentProps) {
  const { id, direction, text, attachments, payload, local, previewUri } = message;
  const { productCard, checkoutLink } = payload ?? {};
  // The service may also send null for an empty list.
  const productCards = payload?.productCards ?? [];
  const buttons = payload?.buttons ?? [];
  const isOutbound = direction === "OUTBOUND";
  // For a checkout link, leave out the URL after the first line, because `CheckoutLinkView` has a button for it.
  const words = productCard ? "" : checkoutLink ? text?.split("\n")[0] : text;
  return (
    <View className="gap-1.5">
      {inOrder(attachments ?? [], (attachment, place) => (
        <AttachmentView
          attachment={attachment}
          previewUri={local?.previewUri ?? previewUri}
          seed={`${id}:${place}`}
          width={width}
          isOutbound={isOutbound}
          onOpenImage={onOpenImage}
        />
      ))}
      {productCard ? <ProductCardView card={productCard} width={width} /> : null}
      {words ? (
        <Text selectable className={cn("px-2 pt-1 leading-[24px]", isOutbound && "text-accent-foreground")}>
          {words}
        </Text>
      ) : null}
      {productCards.length > 0 ? <ProductCardsRow cards={productCards} width={width} /> : null}
      {checkoutLink ? <CheckoutLinkView link={checkoutLink} width={width} /> : null}
      {buttons.length > 0 && !productCard && !checkoutLink ? (
        <MessageButtonsView buttons={buttons} width={width} />
      ) : null}
    </View>
  );
}

function StatusLine({ message, authorName, onRetry, onResendAsNew }: MessageBubbleProps) {
  const { local, deliveryStatus, deliveryErrorCode } = message;
  const hasFailedHere = local?.state === "failed";
  const isInDoubt = isUncertain(deliveryStatus, deliveryErrorCode);
  const isAlarming = hasFailedHere || deliveryStatus === "FAILED" || deliveryStatus === "BLOCKED";
  const status = hasFailedHere
    ? local.error || "ارسال نشد"
    : deliveryLabel(local ? "SENDING" : deliveryStatus, deliveryErrorCode);
  return (
    <View className="max-w-[85%] flex-row-reverse flex-wrap items-center gap-x-1.5">
      <View className="shrink flex-row-reverse items-center gap-1.5">
        {isAlarming ? <Icon as={CircleAlert} size={ICON_SIZE.xs} color="dangerText" /> : null}
        <Text
          numberOfLines={2}
          className={cn(
            "shrink text-[11px] leading-[18px]",
            isAlarming ? "text-danger-text" : "text-muted-foreground",
          )}
        >
          {`${authorName} · ${status}`}
        </Text>
      </View>
      {hasFailedHere && onRetry ? <RetryButton label="تلاش مجدد" onPress={() => onRetry(message)} /> : null}
      {isInDoubt && onResendAsNew ? (
        <RetryButton label="ارسال دوباره" onPress={() => onResendAsNew(message)} />
      ) : null}
    </View>
  );
}

const RetryButton = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    hitSlop={8}
    onPress={onPress}
    className="min-h-8 flex-row-reverse items-center gap-1 active:opacity-70"
  >
    <Icon as={RefreshCw} size={ICON_SIZE.xs} color="link" />
    <Text className="font-medium text-[12px] text-link">{label}</Text>
  </Pressable>
);
