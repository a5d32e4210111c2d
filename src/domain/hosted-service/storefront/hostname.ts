// biome-ignore-start lint/style/noRestrictedImports: needs packages that track the public suffix list and URL standard
import { parse } from "tldts";
import { parseURL, serializeHost } from "whatwg-url";
// biome-ignore-end lint/style/noRestrictedImports: see above

export type HostnameErrorCode =
  | "EMPTY_HOSTNAME"
  | "DISALLOWED_HOST_SYNTAX"
  | "IP_HOST_NOT_ALLOWED"
  | "INVALID_HOSTNAME"
  | "LOCALHOST_NOT_ALLOWED"
  | "SPECIAL_USE_HOST_NOT_ALLOWED"
  | "PUBLIC_SUFFIX_NOT_ALLOWED"
  | "PLATFORM_NAMESPACE_NOT_ALLOWED"
  | "INVALID_PORT";

/**
 * The code doubles as the message, and callers can branch on it after an instanceof check.
 */
export class HostnameCanonicalizationError extends Error {
  override name = "HostnameCanonicalizationError";
  constructor(readonly code: HostnameErrorCode) {
    super(code);
  }
}

type NamedHost = { hostname: string; allowLocalhost?: boolean };

/** Names that never lead to a site on the public internet. */
const SPECIAL_USE_NAMES = [
  "alt",
  "localhost",
  "local",
  "localdomain",
  "internal",
  "test",
  "invalid",
  "example",
  "onion",
  "home.arpa",
];

// biome-ignore lint/suspicious/noControlCharactersInRegex: the pattern must match control characters
const DISALLOWED = /[\u0000-\u0020\u007f/\\?#@%*]/;
/**
 * Tested only after URL parsing, which rewrites short, hexadecimal and single-number IPv4 forms as
 * four decimal parts.
 */
const DOTTED_QUAD = /^\d+\.\d+\.\d+\.\d+$/;
/**
 * One to 63 characters, with no hyphen at either end.
 */
const LABEL = /^[a-z0-9](?:[a-z0-9-]{0,61}[a-z0-9])?$/;

/**
 * The never return type lets calls stand in expressions and narrows the types after them.
 */
function refuse(code: HostnameErrorCode): never {
  throw new HostnameCanonicalizationError(code);
}

/**
 * Runs before URL parsing, which would otherwise read "naroon.ir/shop" as the host "naroon.ir"
 * with a path and accept it.
 */
function trimmedHost(text: string): string {
  const trimmed = text.trim();
  if (!trimmed) refuse("EMPTY_HOSTNAME");
  if (DISALLOWED.test(trimmed)) refuse("DISALLOWED_HOST_SYNTAX");
  return trimmed;
}

/**
 * The added dot keeps "myshops.ir" from counting as a subdomain of "shops.ir".
 */
function isAtOrUnder(hostname: string, names: readonly string[]) {
  return names.some((name) => hostname === name || hostname.endsWith(`.${name}`));
}

/**
 * Gives the ASCII, lower-case form without a final dot, or throws. Ports are not accepted here;
 * any colon is refused as an IP address.
 */
export function canonicalizePersistedHostname({ hostname, allowLocalhost = false }: NamedHost): string {
  const given = trimmedHost(hostname);
  if (/[:[\]]/.test(given)) refuse("IP_HOST_NOT_ALLOWED");
  const name = given.replace(/\.$/, "");
  if (!name || name.startsWith(".") || name.endsWith(".")) refuse("INVALID_HOSTNAME");
  // With the https scheme the parser also converts international names to punycode and normalizes
  // numeric IPv4 hosts. It gives null for a host it cannot parse.
  const host = parseURL(`https://${name}`)?.host;
  const canonical = host === null || host === undefined ? "" : serializeHost(host).toLowerCase();
  if (!canonical) refuse("INVALID_HOSTNAME");
  if (DOTTED_QUAD.test(canonical)) refuse("IP_HOST_NOT_ALLOWED");
  if (canonical === "localhost") return allowLocalhost ? canonical : refuse("LOCALHOST_NOT_ALLOWED");
  const labels = canonical.split(".");
  const wellFormed =
    labels.length > 1 && canonical.length <= 253 && labels.every((label) => LABEL.test(label));
  return wellFormed ? canonical : refuse("INVALID_HOSTNAME");
}

export function canonicalizePublicHostname({ hostname, allowLocalhost = false }: NamedHost): string {
  const canonical = canonicalizePersistedHostname({ hostname, allowLocalhost });
  // Must come before the special-use check, which lists localhost and would refuse it even when it
  // is allowed.
  if (canonical === "localhost") return canonical;
  if (isAtOrUnder(canonical, SPECIAL_USE_NAMES)) refuse("SPECIAL_USE_HOST_NOT_ALLOWED");
  // With private domains allowed, suffixes such as "github.io" count as well. The domain is null
  // if the name is itself a suffix, and an unlisted suffix sets neither flag.
  const { domain, isIcann, isPrivate } = parse(canonical, { allowPrivateDomains: true });
  return domain && (isIcann || isPrivate) ? canonical : refuse("PUBLIC_SUFFIX_NOT_ALLOWED");
}

/** For a shop's own domain, which must be public and neither a domain of the platform nor a subdomain of one. */
export function canonicalizeCustomDomain({
  hostname,
  mainDomain,
  tenantBaseDomain,
  platformHostname,
}: {
  hostname: string;
  mainDomain?: string | null;
  tenantBaseDomain?: string | null;
  platformHostname?: string | null;
}): string {
  const canonical = canonicalizePublicHostname({ hostname });
  // The main domain counts only if the tenant base domain is null or undefined. Platform names
  // take the same canonical form before they are compared, so an invalid one throws too.
  const platform = [tenantBaseDomain ?? mainDomain, platformHostname]
    .filter((name) => typeof name === "string")
    .map((name) => canonicalizePersistedHostname({ hostname: name, allowLocalhost: true }))
    .filter((name) => name !== "localhost");
  return isAtOrUnder(canonical, platform) ? refuse("PLATFORM_NAMESPACE_NOT_ALLOWED") : canonical;
}

export function canonicalizeRequestAuthority({
  authority,
  allowLocalhost = false,
}: {
  authority: string;
  allowLocalhost?: boolean;
}): { hostname: string; port: number | null } {
  // A missing port stays undefined and becomes null, while "naroon.ir:" gives an empty port, which
  // is refused.
  const [host = "", port, ...more] = trimmedHost(authority).split(":");
  if (/[[\]]/.test(authority) || more.length > 0) refuse("IP_HOST_NOT_ALLOWED");
  const number = port === undefined ? null : Number(port);
  // The digit pattern is needed because Number also accepts forms such as "1e3". "080" passes and
  // becomes 80.
  if (number !== null && !(/^\d{1,5}$/.test(port ?? "") && number >= 1 && number <= 65_535)) {
    refuse("INVALID_PORT");
  }
  return { hostname: canonicalizePersistedHostname({ hostname: host, allowLocalhost }), port: number };
}

/**
 * True only if canonicalizing changes nothing; a name that is refused gives false instead of an
 * error.
 */
export function isCanonicalAsciiHostname({ hostname, allowLocalhost = false }: NamedHost): boolean {
  try {
    return canonicalizePersistedHostname({ hostname, allowLocalhost }) === hostname;
  } catch {
    return false;
  }
}
