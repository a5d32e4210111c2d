/** Returns the URL if it is safe to open: a web page, without a user name or password. Otherwise undefined. */
export function safeSourceUrl(address: string | null | undefined): string | undefined {
  const url = parseUrl(address);
  const isWebPage = url?.protocol === "http:" || url?.protocol === "https:";
  return url && isWebPage && !url.username && !url.password ? url.href : undefined;
}

/** Returns the host without "www.", such as "example.com", or the text itself if it is not a URL. */
export const hostOf = (address: string) => parseUrl(address)?.hostname.replace(/^www\./, "") ?? address;

function parseUrl(address: string | null | undefined): URL | undefined {
  try {
    return address ? new URL(address) : undefined;
  } catch {
    return undefined;
  }
}
