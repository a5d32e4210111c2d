/** Each shop's site gets a subdomain of this domain. An environment variable can change the domain at build time. */
export const STOREFRONT_BASE_DOMAIN = process.env.EXPO_PUBLIC_STOREFRONT_DOMAIN || "parmel.shop";

export function sandboxDomain(slug: string): string {
  return `${slug}.${STOREFRONT_BASE_DOMAIN}`;
}

/** Returns a URL as people write it: without the scheme and trailing slashes. */
export function siteAddressOf(url: string): string {
  return url.replace(/^https?:\/\//, "").replace(/\/+$/, "");
}

export function siteUrlOf(address: string): string {
  return /^https?:\/\//.test(address) ? address : `https://${address}`;
}
