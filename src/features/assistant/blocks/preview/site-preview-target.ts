import { PANEL_BASE_URL } from "@/core/panel-url";
import { STOREFRONT_BASE_DOMAIN } from "@/domain/sandbox/site-address";

/** Base URL for previews of shops' sites and for pictures of their designs, without a trailing slash. */
export const STOREFRONT_BASE_URL = (
  process.env.EXPO_PUBLIC_STOREFRONT_URL || `https://${STOREFRONT_BASE_DOMAIN}`
).replace(/\/$/, "");

/** The URL and origin of a site's preview, and the origin of the page that embeds the preview. */
export type SitePreviewTarget = {
  url: string;
  origin: string;
  /** The only origin with which the preview exchanges messages. The preview's own origin if no page embeds it. */
  parentOrigin: string;
};

// Used instead of `URL`, which treats domains with non-ASCII letters differently on phones than in browsers.
const ORIGIN = /^https?:\/\/[^/?#]+/i;
const TICKET = /^[\w-]+\.[\w-]{43}$/;
/** The parent origin that a storefront on a developer's machine expects. */
const LOCAL_PARENT = "http://localhost";

export const originOf = (address: string): string | null => ORIGIN.exec(address)?.[0].toLowerCase() ?? null;

const onStorefront = (address: string) => (address.startsWith("/") ? STOREFRONT_BASE_URL + address : address);

/** Returns the URL of a storefront's picture, or null if `path` is neither an absolute path nor a web URL. */
export function storefrontAssetUrl(path: string | null | undefined): string | null {
  if (!path) return null;
  return path.startsWith("/") || /^https?:\/\//i.test(path) ? onStorefront(path) : null;
}

/**
 * Returns the target for a preview in the app's web view, or null if the preview's URL is missing or invalid. An HTTPS
 * preview expects the web panel's origin, so the result is also null if the build has no URL for the web panel.
 */
export function resolveSitePreview(previewBaseUrl: string): SitePreviewTarget | null {
  const url = onStorefront(previewBaseUrl);
  const origin = originOf(url);
  if (!origin) return null;
  const parentOrigin = origin.startsWith("http:") ? LOCAL_PARENT : originOf(PANEL_BASE_URL);
  return parentOrigin ? { url, origin, parentOrigin } : null;
}

/** Returns the target for a preview that is opened directly in a browser, not embedded in a page. */
export function standaloneSitePreview(): SitePreviewTarget | null {
  const url = `${STOREFRONT_BASE_URL}/preview`;
  const origin = originOf(url);
  return origin ? { url, origin, parentOrigin: origin } : null;
}

/** Adds the ticket after "#", because that part of a URL is never sent to a server. Null if the ticket is malformed. */
export const sitePreviewUrl = ({ url }: SitePreviewTarget, ticket: string): string | null =>
  TICKET.test(ticket) ? `${url}#ticket=${ticket}` : null;
