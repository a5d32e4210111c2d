import { type ChatMessage, MessageRole } from "@/domain/assistant/chat-records";
import { composeMessageContent } from "@/domain/assistant/message-content";
import { localMessageAssets } from "@/media/uploads/uploaded-attachments";
import { type VoiceSend, voiceSendContent } from "../voice/voice-send";

/** A typed message that the server has not stored yet. */
export type QueuedSend = {
  /** When it was written, in milliseconds. */
  id: number;
  text: string;
  assetIds?: string[];
  barcodes?: string[];
};

/** The content that is sent to the server for a typed message, including its barcodes. */
export const sendContent = (text: string, assetIds: string[] = [], barcodes: string[] = []) =>
  composeMessageContent(text, { attachmentCount: assetIds.length, barcodes });

const localMessage = (chatId: string, fields: Pick<ChatMessage, "id" | "content" | "createdAt">) => ({
  role: MessageRole.USER,
  // `chatId` is "new" for a chat that does not exist yet.
  chatId: Number(chatId) || 0,
  docIds: [],
  iteration: 0,
  hasErrored: false,
  stoppedByUser: false,
  tokenCount: 0,
  assets: [],
  ...fields,
});

export const queuedSendToMessage = (
  { id, text, assetIds, barcodes }: QueuedSend,
  chatId: string,
): ChatMessage => ({
  ...localMessage(chatId, {
    id,
    content: sendContent(text, assetIds, barcodes),
    createdAt: new Date(id).toISOString(),
  }),
  assets: localMessageAssets(assetIds ?? []),
});

export const voiceSendToMessage = (
  { id, createdAt, transcript = "" }: Pick<VoiceSend, "id" | "createdAt" | "transcript">,
  chatId: string,
): ChatMessage => ({
  ...localMessage(chatId, { id: Date.parse(createdAt), content: transcript, createdAt }),
  localVoiceSendId: id,
});

type Waiting = QueuedSend & {
  /** Only stored messages with a higher id can match. Initially the newest stored id when this message was written. */
  afterId: number;
};

/** Returns those of `sends` that the server has not stored yet. Each stored message can match only one of `sends`. */
export function unstoredSends<S extends Waiting>(sends: readonly S[], stored: readonly ChatMessage[]): S[] {
  const taken = new Set<number>();
  return sends.filter(({ text, assetIds, barcodes, afterId }) => {
    const content = sendContent(text, assetIds, barcodes);
    const match = stored.find(
      (message) =>
        message.role === MessageRole.USER &&
        message.id > afterId &&
        !taken.has(message.id) &&
        message.content === content,
    );
    if (match) taken.add(match.id);
    return !match;
  });
}

/**
 * Whether the server has stored a voice message. Compares the id of its audio file, since the stored text may differ.
 * Once the message is sent, equal text is enough too.
 */
export function isVoiceStored(send: VoiceSend, stored: readonly ChatMessage[]): boolean {
  const { assetId } = send;
  if (!assetId) return false;
  return stored.some(
    ({ role, assets, voice, content }) =>
      role === MessageRole.USER &&
      (voice?.assetId === assetId ||
        assets?.some((asset) => asset.id === assetId) ||
        (send.status === "sent" && content === voiceSendContent(send))),
  );
}
