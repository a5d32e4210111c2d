/** The address of a web page that may be opened. Whoever wrote it, it carries no name or password. */
export function safeSourceUrl(address: string | null | undefined): string | undefined {
  const url = parseUrl(address);
  const isWebPage = url?.protocol === "http:" || url?.protocol === "https:";
  return url && isWebPage && !url.username && !url.password ? url.href : undefined;
}

/** "example.com", or the text itself when it is no address. */
export const hostOf = (address: string) => parseUrl(address)?.hostname.replace(/^www\./, "") ?? address;

function parseUrl(address: string | null | undefined): URL | undefined {
  try {
    return address ? new URL(address) : undefined;
  } catch {
    return undefined;
  }
}
