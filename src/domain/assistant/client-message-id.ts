import { generateUuidV7 } from "../uuid";

/** An idempotency key: the server processes a message once, however often it is sent with the same id. */
export const createClientMessageId = () => generateUuidV7();

export const interactionClientMessageId = (interactionId: string) => `interaction:${interactionId}`;
