/** A value that would lead the request to another endpoint than the one that was meant. */
export class UnsafePathValueError extends Error {
  readonly status = 400;

  constructor() {
    super("این نشانی معتبر نیست.");
    this.name = "UnsafePathValueError";
  }
}

const DOT_SEGMENT = /^(\.|%2e){1,2}$/i;
// Besides the separators, URL parsers drop white space and control characters, which can hide a dot segment.
// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what is looked for
const STRUCTURE = /[/\\?#\u0000-\u0020]/g;

/**
 * A value as one segment of a request path. Route parameters reach paths as text, and links from outside can set
 * them. "%" stays as it is: some callers pass values that are already encoded.
 */
export function pathValue(value: string | number): string {
  const text = String(value);
  if (DOT_SEGMENT.test(text)) throw new UnsafePathValueError();
  return text.replace(STRUCTURE, encodeURIComponent);
}
