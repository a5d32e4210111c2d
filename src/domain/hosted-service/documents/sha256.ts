// Written by hand, so that it runs in any JavaScript engine. React Native, for example, has no synchronous SHA-256.

const ROUND_CONSTANTS = new Uint32Array([
  0x428a2f98, 0x71374491, 0xb5c0fbcf, 0xe9b5dba5, 0x3956c25b, 0x59f111f1, 0x923f82a4, 0xab1c5ed5, 0xd807aa98,
  0x12835b01, 0x243185be, 0x550c7dc3, 0x72be5d74, 0x80deb1fe, 0x9bdc06a7, 0xc19bf174, 0xe49b69c1, 0xefbe4786,
  0x0fc19dc6, 0x240ca1cc, 0x2de92c6f, 0x4a7484aa, 0x5cb0a9dc, 0x76f988da, 0x983e5152, 0xa831c66d, 0xb00327c8,
  0xbf597fc7, 0xc6e00bf3, 0xd5a79147, 0x06ca6351, 0x14292967, 0x27b70a85, 0x2e1b2138, 0x4d2c6dfc, 0x53380d13,
  0x650a7354, 0x766a0abb, 0x81c2c92e, 0x92722c85, 0xa2bfe8a1, 0xa81a664b, 0xc24b8b70, 0xc76c51a3, 0xd192e819,
  0xd6990624, 0xf40e3585, 0x106aa070, 0x19a4c116, 0x1e376c08, 0x2748774c, 0x34b0bcb5, 0x391c0cb3, 0x4ed8aa4a,
  0x5b9cca4f, 0x682e6ff3, 0x748f82ee, 0x78a5636f, 0x84c87814, 0x8cc70208, 0x90befffa, 0xa4506ceb, 0xbef9a3f7,
  0xc67178f2,
]);
/**
 * Copied into a new array for each digest, so `addBlock` does not change it.
 */
const INITIAL_HASH = [
  0x6a09e667, 0xbb67ae85, 0x3c6ef372, 0xa54ff53a, 0x510e527f, 0x9b05688c, 0x1f83d9ab, 0x5be0cd19,
];
/**
 * In bytes.
 */
const BLOCK = 64;

/** The SHA-256 digest of the text's UTF-8 bytes, in lower-case hexadecimal. */
export function sha256Hex(text: string): string {
  // The padded length is a multiple of 64, so each view in the loop covers a whole block. Even an
  // empty text gives one block.
  const message = padded(utf8Bytes(text));
  const hash = new Uint32Array(INITIAL_HASH);
  for (let start = 0; start < message.byteLength; start += BLOCK) {
    addBlock(hash, new DataView(message.buffer, start, BLOCK));
  }
  // Without the padding, a word such as 0xab would give two digits and not "000000ab", and the
  // digest would be shorter than 64 digits.
  return Array.from(hash, (word) => word.toString(16).padStart(8, "0")).join("");
}

/**
 * `typeof` does not throw for a global that does not exist.
 */
const utf8Bytes = (text: string): ArrayLike<number> =>
  typeof TextEncoder === "function" ? new TextEncoder().encode(text) : utf8BytesByHand(text);

/** For JavaScript engines without `TextEncoder`. Many times slower than `TextEncoder` for long documents. */
export function utf8BytesByHand(text: string): number[] {
  // `Array.from` splits by code point, so a surrogate pair arrives as one character.
  return Array.from(text).flatMap((character) => {
    const code = character.codePointAt(0) ?? 0;
    // Only an unpaired surrogate gets this far. It becomes U+FFFD, as in `TextEncoder`, so both
    // ways give the same hash.
    const isHalfOfAPair = code >= 0xd800 && code <= 0xdfff;
    return codePointBytes(isHalfOfAPair ? 0xfffd : code);
  });
}

/**
 * Gives one to four bytes. For é, code 0xe9, the first byte is 0xc0 | 3 = 0xc3 and the second 0x80
 * | 0x29 = 0xa9.
 */
function codePointBytes(code: number): number[] {
  const continued = (shift: number) => 0x80 | ((code >> shift) & 0x3f);
  if (code < 0x80) return [code];
  if (code < 0x800) return [0xc0 | (code >> 6), continued(0)];
  if (code < 0x10000) return [0xe0 | (code >> 12), continued(6), continued(0)];
  return [0xf0 | (code >> 18), continued(12), continued(6), continued(0)];
}

/** Appends the SHA-256 padding: a 1 bit, zeros up to a whole block, and the message length in bits. */
function padded(bytes: ArrayLike<number>): Uint8Array<ArrayBuffer> {
  // The 9 is one byte for the 1 bit and eight for the length. 55 bytes still fit one block, while
  // 56 need two.
  const message = new Uint8Array(Math.ceil((bytes.length + 9) / BLOCK) * BLOCK);
  message.set(bytes);
  message[bytes.length] = 0x80;
  const length = new DataView(message.buffer, message.length - 8);
  // The upper half of the bit count: bytes × 8 / 2^32 is bytes / 2^29. The shift below keeps just
  // the lower 32 bits.
  length.setUint32(0, Math.floor(bytes.length / 2 ** 29));
  length.setUint32(4, bytes.length << 3);
  return message;
}

/**
 * The result may be negative as a signed number. That does no harm, because the sums are cut to 32
 * bits later.
 */
const rotate = (word: number, by: number) => (word >>> by) | (word << (32 - by));

function addBlock(hash: Uint32Array, block: DataView): void {
  const words = new Uint32Array(64);
  // `getUint32` reads big-endian by default, as SHA-256 requires.
  for (let i = 0; i < 16; i++) words[i] = block.getUint32(i * 4);
  for (let i = 16; i < 64; i++) {
    const [early, late] = [words[i - 15], words[i - 2]];
    const mixedEarly = rotate(early, 7) ^ rotate(early, 18) ^ (early >>> 3);
    const mixedLate = rotate(late, 17) ^ rotate(late, 19) ^ (late >>> 10);
    // The sum can exceed 32 bits but is exact as a number, and storing it in the `Uint32Array`
    // keeps the lower 32.
    words[i] = words[i - 16] + mixedEarly + words[i - 7] + mixedLate;
  }

  let [a, b, c, d, e, f, g, h] = hash;
  for (let i = 0; i < 64; i++) {
    const choice = (e & f) ^ (~e & g);
    const majority = (a & b) ^ (a & c) ^ (b & c);
    const first = h + (rotate(e, 6) ^ rotate(e, 11) ^ rotate(e, 25)) + choice + ROUND_CONSTANTS[i] + words[i];
    const second = (rotate(a, 2) ^ rotate(a, 13) ^ rotate(a, 22)) + majority;
    // The right side is computed in full before the assignment, so it uses the old values. `| 0`
    // stops the sums from growing past what a number holds exactly.
    [a, b, c, d, e, f, g, h] = [(first + second) | 0, a, b, c, (d + first) | 0, e, f, g];
  }
  // Adds to the state that came in, with wrap-around at 32 bits. The next block starts from this
  // result, so blocks must be added in order.
  for (const [i, value] of [a, b, c, d, e, f, g, h].entries()) hash[i] += value;
}
