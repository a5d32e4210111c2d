import type { QueryClient } from "@tanstack/react-query";
import { getUserFacingErrorMessage } from "@/core/errors";
import { isRefusedForReason } from "@/core/http/reply";
import type {
  ConversationMessage,
  ConversationSummary,
  LocalMessage,
  OutgoingAttachment,
  PickedImage,
  SendInput,
} from "@/domain/inbox/records";
import { startAttachmentUpload } from "@/media/uploads/attachment-uploads";
import { Toast } from "@/ui/toast";
import { conversationsApi } from "./conversations-api";
import { applySummaries } from "./inbox-cache";
import { conversationKeys } from "./query-keys";
import { rememberOwner } from "./same-business";
import { shownName } from "./texts";
import { hasFailedMessage, hasServerMessage, putLocalItem, timeAtEnd, upsertMessage } from "./timeline-cache";
import { forgetReplies, keepReply, type LocalReply } from "./unconfirmed-replies";

const LEAVING_MS = 1000;

export type Desk = { cache: QueryClient; conversationId: number; myAdminId: number | null };

/**
 * Sends a text, an image or both. Meanwhile, the timeline shows a local copy; if sending fails, the copy stays there
 * with the reason. Resolves to whether the service is known to have the message; never rejects.
 */
export async function sendReply(desk: Desk, input: SendInput): Promise<boolean> {
  const { cache, conversationId, myAdminId } = desk;
  const isSameBusiness = rememberOwner();
  const show = (retry: SendInput, state: Pick<LocalMessage, "state" | "error">) => {
    const message = localCopy(desk, retry, state);
    putLocalItem(cache, conversationId, { kind: "message", message });
    keepReply(message);
  };

  let sent = input;
  show(sent, { state: "sending" });
  try {
    if (input.image && !input.attachment) {
      sent = { ...input, attachment: await uploadImage(conversationId, input.clientMessageId, input.image) };
      if (!isSameBusiness()) return false;
    }
    const { clientMessageId, text, attachment, savedReplyId, replyMode } = sent;
    const reply = await conversationsApi.send(conversationId, {
      clientMessageId,
      text,
      attachments: attachment ? [attachment] : [],
      savedReplyId,
      replyMode,
    });
    forgetReplies([clientMessageId]);
    if (!isSameBusiness()) return true;
    upsertMessage(cache, reply.message, clientMessageId);
    applySummaries(cache, [reply.conversation], myAdminId);
    return true;
  } catch (cause) {
    // The message may have arrived over the WebSocket although the response to the request was lost.
    if (hasServerMessage(cache, conversationId, input.clientMessageId)) {
      forgetReplies([input.clientMessageId]);
      return true;
    }
    const error = getUserFacingErrorMessage(cause, "پیام ارسال نشد.");
    if (isSameBusiness()) show(sent, { state: "failed", error });
    // After a shop switch, this conversation id may belong to another customer, so show the error without a name.
    if (!isSameBusiness()) {
      showUnsent(error);
      return false;
    }
    // Do not restore a rejected reply after a restart, or it would stay in the thread for days.
    if (isRefusedForReason(cause)) forgetReplies([input.clientMessageId]);
    const reportIfThreadClosed = () => {
      const queryKey = conversationKeys.timeline(conversationId);
      if (cache.getQueryCache().find({ queryKey, type: "active" })) return false;
      const summary = cache.getQueryData<ConversationSummary>(conversationKeys.detail(conversationId));
      showUnsent(error, summary && shownName(summary));
      // The message may have arrived anyway, so make the thread refetch its timeline the next time it is opened.
      void cache.invalidateQueries({ queryKey });
      return true;
    };
    const isStillFailed = () =>
      isSameBusiness() && hasFailedMessage(cache, conversationId, input.clientMessageId);
    // During its closing animation, a thread still counts as open, so check again afterwards.
    if (!reportIfThreadClosed()) setTimeout(() => isStillFailed() && reportIfThreadClosed(), LEAVING_MS);
    return false;
  }
}

/**
 * Shows a toast for a message that could not be sent. Use it where neither the message's thread nor a sheet shows the
 * error. With `customer`, the toast names the customer, since another thread may be open by now.
 */
export const showUnsent = (reason: string, customer?: string) =>
  void Toast.show({
    type: "error",
    text1: "پاسخ به مشتری ارسال نشد",
    text2: customer ? `${customer}: ${reason}` : reason,
  });

async function uploadImage(
  conversationId: number,
  clientMessageId: string,
  { uri, name, mimeType = "image/jpeg" }: PickedImage,
): Promise<OutgoingAttachment> {
  const picture = { uri, name, mimeType };
  const { objectAddress } = await startAttachmentUpload(
    `conversation-${conversationId}`,
    clientMessageId,
    picture,
    "chat",
  );
  if (!objectAddress) throw new Error("آپلود تصویر کامل نشد.");
  return { storageKey: objectAddress, kind: "image", mimeType, fileName: name };
}

function localCopy(
  { cache, conversationId, myAdminId }: Desk,
  retry: SendInput,
  state: Pick<LocalMessage, "state" | "error">,
): LocalReply {
  const { clientMessageId, text, image } = retry;
  return {
    id: `local:${clientMessageId}`,
    conversationId,
    direction: "OUTBOUND",
    authorKind: "ADMIN",
    authorAdminId: myAdminId,
    surface: "DIRECT",
    text,
    attachments: image ? [{ kind: "image", status: "READY", storageKey: "" }] : null,
    payload: null,
    deliveryStatus: "PENDING",
    deliveryErrorCode: null,
    createdAt: timeAtEnd(cache, conversationId),
    sentAt: null,
    local: { clientMessageId, previewUri: image?.uri ?? null, retry, ...state },
  };
}

/** Returns the input for sending another copy of a message whose delivery is uncertain. */
export function resendInput(
  clientMessageId: string,
  { text = null, attachments }: ConversationMessage,
): SendInput {
  const stored = attachments?.find(({ storageKey }) => storageKey);
  const attachment = stored && {
    storageKey: stored.storageKey,
    kind: stored.kind || "image",
    mimeType: stored.mimeType ?? null,
    fileName: stored.fileName ?? null,
  };
  return {
    clientMessageId,
    text,
    image: null,
    attachment: attachment ?? null,
    savedReplyId: null,
    replyMode: null,
  };
}
