import { toLatinDigits } from "@/domain/text/digits";

export const PARTY_CODE_MAX = 999_999_999;

export function partyCodeNumber(value: unknown): number | null {
  const text = toLatinDigits(String(value ?? "")).trim();
  if (!/^[0-9]{1,18}$/.test(text)) return null;
  const code = Number(text);
  return code >= 1 && code <= PARTY_CODE_MAX ? code : null;
}

/** Normalizes a party code for use as a search key. */
export function partyCodeAlias(text: string): string {
  return toLatinDigits(text).trim().toLowerCase();
}
