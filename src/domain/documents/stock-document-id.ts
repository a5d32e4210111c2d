import { generateUuidV7 } from "../uuid";

/**
 * Generates an id for a new document, document line or request. Retries use the same id, so the id of a document or
 * request also serves as the idempotency key.
 */
export const newStockDocumentId = () => generateUuidV7(new Date(), platformRandom(new Uint8Array(10)));

export function platformRandom(bytes: Uint8Array<ArrayBuffer>): Uint8Array {
  const { crypto } = globalThis;
  return typeof crypto.getRandomValues === "function"
    ? crypto.getRandomValues(bytes)
    : bytesFromUuidV4(() => crypto.randomUUID())(bytes);
}

/** Returns the random hex digits of a UUID: all except the two that encode its version and variant. */
export function randomDigitsOfUuidV4(uuid: string): string {
  const digits = uuid.replaceAll("-", "").toLowerCase();
  if (!/^[0-9a-f]{32}$/.test(digits)) throw new Error("شناسهٔ تصادفی دستگاه نامعتبر است.");
  return digits.slice(0, 12) + digits.slice(13, 16) + digits.slice(17);
}

export const bytesFromUuidV4 =
  (makeUuid: () => string) =>
  (bytes: Uint8Array): Uint8Array => {
    let pool = "";
    for (let index = 0; index < bytes.length; index++) {
      if (pool.length < 2) pool += randomDigitsOfUuidV4(makeUuid());
      bytes[index] = Number.parseInt(pool.slice(0, 2), 16);
      pool = pool.slice(2);
    }
    return bytes;
  };
