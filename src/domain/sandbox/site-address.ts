/** Every shop's site lives under this host; the build may name another. */
export const STOREFRONT_BASE_DOMAIN = process.env.EXPO_PUBLIC_STOREFRONT_DOMAIN || "parmel.shop";

export function sandboxDomain(slug: string): string {
  return `${slug}.${STOREFRONT_BASE_DOMAIN}`;
}

/** The address as people say it: no scheme, no trailing slash. */
export function siteAddressOf(url: string): string {
  return url.replace(/^https?:\/\//, "").replace(/\/+$/, "");
}

export function siteUrlOf(address: string): string {
  return /^https?:\/\//.test(address) ? address : `https://${address}`;
}
