import { generateUuidV7 } from "../uuid";

/** The server answers a message once, however often it is written under the same id. */
export const createClientMessageId = () => generateUuidV7();

export const interactionClientMessageId = (interactionId: string) => `interaction:${interactionId}`;
