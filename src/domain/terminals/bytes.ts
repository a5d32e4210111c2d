/**
 * Converts text to bytes and back, one character per byte, and concatenates byte arrays; character
 * codes above 255 lose their high bits.
 */
export const asciiBytes = (text: string) => Uint8Array.from(text, (character) => character.charCodeAt(0));

export const asciiText = (bytes: Uint8Array) => String.fromCharCode(...bytes);

export function joinBytes(...parts: Uint8Array[]) {
  const joined = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
  let offset = 0;
  for (const part of parts) {
    joined.set(part, offset);
    offset += part.length;
  }
  return joined;
}
