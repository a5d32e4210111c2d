/** Turns typed text into a subdomain. `isValid` is false if nothing is left or an invalid character was removed. */
export function getSubdomainState(text: string): { normalized: string; isValid: boolean } {
  const spaced = text.trim().toLowerCase().replace(/\s+/g, "-");
  const normalized = trimDashes(spaced.replace(/[^a-z0-9-]/g, ""));
  return { normalized, isValid: normalized !== "" && normalized === trimDashes(spaced) };
}

export function normalizeSubdomain(text: string): string {
  return getSubdomainState(text).normalized;
}

function trimDashes(text: string): string {
  return text.replace(/-+/g, "-").replace(/^-|-$/g, "");
}
