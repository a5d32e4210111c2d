import { createClientMessageId } from "@/domain/assistant/client-message-id";
import { requestFingerprint } from "@/domain/orders/command-key";
import { ConversationApiError } from "./conversation-error";

/** Whether nobody knows if the request was carried out. */
const isUnanswered = (error: unknown) => error instanceof ConversationApiError && error.status === null;

/**
 * Sends contents under an id of their own. When no answer comes, the same contents go out under the same id again, so
 * that the customer does not get them twice.
 */
export function createSteadySender() {
  let open: { contents: string; id: string } | null = null;

  return async function sendOnce<T>(
    contents: unknown,
    send: (clientMessageId: string) => Promise<T>,
  ): Promise<T> {
    const fingerprint = requestFingerprint(contents);
    const id = open?.contents === fingerprint ? open.id : createClientMessageId();
    open = null;
    try {
      return await send(id);
    } catch (error) {
      if (isUnanswered(error)) open = { contents: fingerprint, id };
      throw error;
    }
  };
}
