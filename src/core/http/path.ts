/** Thrown for a path value that would send the request to a different endpoint. */
export class UnsafePathValueError extends Error {
  readonly status = 400;

  constructor() {
    super("این نشانی معتبر نیست.");
    this.name = "UnsafePathValueError";
  }
}

const DOT_SEGMENT = /^(\.|%2e){1,2}$/i;
// Separators, white space and control characters. URL parsers drop some control characters: ".\t." becomes "..".
// biome-ignore lint/suspicious/noControlCharactersInRegex: the expression has to match control characters
const STRUCTURE = /[/\\?#\u0000-\u0020]/g;

/**
 * Escapes a value for use as one segment of a request path. The value may be a route parameter, which a link from
 * outside the app can set. "%" is not escaped: some callers pass values that are already encoded.
 */
export function pathValue(value: string | number): string {
  const text = String(value);
  if (DOT_SEGMENT.test(text)) throw new UnsafePathValueError();
  return text.replace(STRUCTURE, encodeURIComponent);
}
