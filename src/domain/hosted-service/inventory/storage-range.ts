/*
 * Expands typed storage codes and ranges into a list of distinct codes. The digits are made Latin
 * and the text is split at Latin or Persian commas; expandOne then turns each piece into codes,
 * which are collected in order of first appearance. An error in any piece ends the whole
 * expansion, so there is no partial result.
 */
import {
  normalizeStorageCode,
  STORAGE_GENERATOR_MAX_NODES,
  STORAGE_SEGMENT_MAX_LENGTH,
} from "@/domain/inventory/storage-locations";
import { toLatinDigits } from "@/domain/text/digits";

/** An error whose message is shown to the user. */
export class StorageRangeError extends Error {
  readonly name = "StorageRangeError";
}

/** Returns all codes in a text such as "A..C, 01..12", without duplicates. */
export function expandStorageRange(text: string): string[] {
  const pieces = toLatinDigits(text)
    .split(/[,،]/)
    .map((piece) => piece.trim())
    .filter(Boolean);
  if (pieces.length === 0) throw new StorageRangeError("بازه خالی است");

  // Repeated codes do not count towards the limit: "A..C, B..D" gives the four codes A, B, C and
  // D.
  const codes = new Set<string>();
  for (const piece of pieces) {
    for (const code of expandOne(piece)) {
      if (!code) continue;
      if (code.length > STORAGE_SEGMENT_MAX_LENGTH)
        throw new StorageRangeError(`کد «${code}» بیش از حد طولانی است`);
      codes.add(code);
      if (codes.size > STORAGE_GENERATOR_MAX_NODES)
        throw new StorageRangeError(`بازه بیش از ${STORAGE_GENERATOR_MAX_NODES} مقدار دارد`);
    }
  }
  return [...codes];
}

function expandOne(piece: string): string[] {
  // The first part is lazy, so the split is at the first ".." that has text before it.
  const range = /^(.+?)\.\.(.+)$/su.exec(piece);
  if (!range) return [normalizeStorageCode(piece)];
  const [start, end] = [normalizeStorageCode(range[1]), normalizeStorageCode(range[2])];
  const reversed = () => new StorageRangeError(`بازهٔ «${piece}» برعکس است`);

  if (isDigits(start) && isDigits(end)) {
    // BigInt keeps long digit strings exact where Number would round them.
    const [low, high] = [BigInt(start), BigInt(end)];
    if (high < low) throw reversed();
    // Tested before the array is built, so a huge range costs no memory. The range has high - low
    // + 1 codes, hence >= rather than >.
    if (high - low >= BigInt(STORAGE_GENERATOR_MAX_NODES))
      throw new StorageRangeError(`بازهٔ «${piece}» بیش از ${STORAGE_GENERATOR_MAX_NODES} مقدار دارد`);
    // A leading zero in the start sets the width: "08..11" gives 08, 09, 10, 11, while "8..11" is
    // not padded.
    const width = start.startsWith("0") ? start.length : 0;
    return Array.from({ length: Number(high - low) + 1 }, (_, step) =>
      String(low + BigInt(step)).padStart(width, "0"),
    );
  }
  if (isLetter(start) && isLetter(end)) {
    const first = start.charCodeAt(0);
    // Both ends are included: A..C is 67 - 65 + 1 = 3 codes.
    const count = end.charCodeAt(0) - first + 1;
    if (count < 1) throw reversed();
    return Array.from({ length: count }, (_, step) => String.fromCharCode(first + step));
  }
  throw new StorageRangeError(`بازهٔ «${piece}» معتبر نیست؛ مثل A..F یا 1..20 بنویسید`);
}

const isDigits = (text: string) => /^[0-9]+$/.test(text);
/**
 * One capital letter only, so ranges such as "AA..AC" or "A..3" reach the final error in
 * expandOne.
 */
const isLetter = (text: string) => /^[A-Z]$/.test(text);
