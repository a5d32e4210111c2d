/** Returns a version 7 UUID. The server accepts such ids for new records, and they sort by creation time. */
export function generateUuidV7(date: Date = new Date(), random: Uint8Array = randomBytes(10)): string {
  return uuidOf(7, [...timestampBytes(date), ...random]);
}

/** A version 4 UUID, random throughout. */
export const generateUuidV4 = () => uuidOf(4, [...randomBytes(16)]);

function uuidOf(version: number, bytes: number[]): string {
  bytes[6] = (version << 4) | (bytes[6] & 0x0f);
  bytes[8] = 0x80 | (bytes[8] & 0x3f);
  const hex = bytes.map((byte) => byte.toString(16).padStart(2, "0")).join("");
  return [hex.slice(0, 8), hex.slice(8, 12), hex.slice(12, 16), hex.slice(16, 20), hex.slice(20)].join("-");
}

/** For the optional `publicId` of a new order, which the app does not send at present. */
export const generateOrderPublicId = (date?: Date) => generateUuidV7(date);

function timestampBytes(date: Date): number[] {
  const milliseconds = Math.max(0, Math.trunc(date.getTime()) || 0);
  return [5, 4, 3, 2, 1, 0].map((place) => Math.floor(milliseconds / 256 ** place) % 256);
}

/** Falls back to `Math.random`, because phones have no `crypto.getRandomValues` until `provideRandomSource` adds it. */
export function randomBytes(count: number): Uint8Array {
  const bytes = new Uint8Array(count);
  const secure = globalThis.crypto;
  if (typeof secure?.getRandomValues === "function") return secure.getRandomValues(bytes);
  return bytes.map(() => Math.floor(Math.random() * 256));
}
