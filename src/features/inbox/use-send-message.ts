import { useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { createClientMessageId } from "@/domain/assistant/client-message-id";
import type { CheckoutItem, ConversationMessage, PickedImage, SendInput } from "@/domain/inbox/records";
import { conversationsApi, type SentMessages } from "./conversations-api";
import { createIdempotentSender } from "./idempotent-sender";
import { applySummaries } from "./inbox-cache";
import { rememberOwner } from "./same-business";
import { resendInput, sendReply, showUnsent } from "./send-reply";
import { upsertMessage } from "./timeline-cache";

export type SendOptions = Pick<SendInput, "savedReplyId" | "replyMode">;

const PLAIN: SendOptions = { savedReplyId: null, replyMode: null };

/** Returns functions for everything that staff can send to the customer of a conversation. */
export function useSendMessage(conversationId: number, myAdminId: number | null) {
  const cache = useQueryClient();
  return useMemo(() => {
    const sendOnce = createIdempotentSender();
    const beingResent = new Set<ConversationMessage["id"]>();
    const send = (input: SendInput) => sendReply({ cache, conversationId, myAdminId }, input);
    const merging = async (request: Promise<SentMessages>) => {
      const isSameBusiness = rememberOwner();
      const { messages, conversation } = await request;
      if (!isSameBusiness()) return;
      for (const message of messages) upsertMessage(cache, message);
      applySummaries(cache, [conversation], myAdminId);
    };
    /**
     * To resend cards, pass the id of their message as `resentId`, so that the copy gets its own idempotency key: with
     * the original's key, the service would send nothing.
     */
    const sendProductCards = (variantIds: number[], resentId?: ConversationMessage["id"]) =>
      sendOnce({ variantIds, resentId }, (clientMessageId) =>
        merging(conversationsApi.sendProductCards(conversationId, { clientMessageId, variantIds })),
      );
    const resend = async (message: ConversationMessage) => {
      const { productCard, productCards } = message.payload ?? {};
      const cards = productCard ? [productCard] : (productCards ?? []);
      if (cards.length > 0) {
        try {
          await sendProductCards(
            cards.map(({ variantId }) => variantId),
            message.id,
          );
        } catch (cause) {
          showUnsent(getUserFacingErrorMessage(cause, "ارسال نشد"));
          return false;
        }
        // The thread hides the text of a message with a single card, so the text is not sent again.
        if (productCard || !message.text) return true;
      }
      return send(resendInput(createClientMessageId(), message));
    };
    return {
      send,
      sendNew: (text: string | null, image: PickedImage | null = null, options: Partial<SendOptions> = {}) =>
        send({
          clientMessageId: createClientMessageId(),
          text,
          image,
          attachment: null,
          ...PLAIN,
          ...options,
        }),
      /** Ignores taps while sending, because the button stays visible and each tap would send another copy. */
      resendAsNew: async (message: ConversationMessage) => {
        if (beingResent.has(message.id)) return false;
        beingResent.add(message.id);
        const isSent = await resend(message);
        beingResent.delete(message.id);
        return isSent;
      },
      sendProductCards,
      sendCheckoutLink: (items: CheckoutItem[], note: string) => {
        const link = { items, text: note.trim() || null };
        return sendOnce(link, (clientMessageId) =>
          merging(conversationsApi.sendCheckoutLink(conversationId, { clientMessageId, ...link })),
        );
      },
    };
  }, [cache, conversationId, myAdminId]);
}
