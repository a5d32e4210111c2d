import { PANEL_BASE_URL } from "@/core/panel-url";
import { STOREFRONT_BASE_DOMAIN } from "@/domain/sandbox/site-address";

/** Where the shops' sites are served. */
export const STOREFRONT_BASE_URL = (
  process.env.EXPO_PUBLIC_STOREFRONT_URL || `https://${STOREFRONT_BASE_DOMAIN}`
).replace(/\/$/, "");

/** Where a preview lives. */
export type SitePreviewTarget = {
  url: string;
  origin: string;
  /** The preview answers only to a page of this origin. */
  parentOrigin: string;
};

// The phones' own URL does not know every address that a browser does.
const ORIGIN = /^https?:\/\/[^/?#]+/i;
const TICKET = /^[\w-]+\.[\w-]{43}$/;
/** What a storefront on a developer's machine expects around it. */
const LOCAL_PARENT = "http://localhost";

export const originOf = (address: string): string | null => ORIGIN.exec(address)?.[0].toLowerCase() ?? null;

const onStorefront = (address: string) => (address.startsWith("/") ? STOREFRONT_BASE_URL + address : address);

/** The address of a storefront's own picture; null for what is none. */
export function storefrontAssetUrl(path: string | null | undefined): string | null {
  if (!path) return null;
  return path.startsWith("/") || /^https?:\/\//i.test(path) ? onStorefront(path) : null;
}

/** For a page of this app around the preview. */
export function resolveSitePreview(previewBaseUrl: string): SitePreviewTarget | null {
  const url = onStorefront(previewBaseUrl);
  const origin = originOf(url);
  if (!origin) return null;
  const parentOrigin = origin.startsWith("http:") ? LOCAL_PARENT : originOf(PANEL_BASE_URL);
  return parentOrigin ? { url, origin, parentOrigin } : null;
}

/** For a browser: the preview stands alone there. */
export function standaloneSitePreview(): SitePreviewTarget | null {
  const url = `${STOREFRONT_BASE_URL}/preview`;
  const origin = originOf(url);
  return origin ? { url, origin, parentOrigin: origin } : null;
}

/** The ticket goes behind the "#", which no server sees. */
export const sitePreviewUrl = ({ url }: SitePreviewTarget, ticket: string): string | null =>
  TICKET.test(ticket) ? `${url}#ticket=${ticket}` : null;
