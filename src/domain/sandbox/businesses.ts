type NamedBusiness = { id: string; name: string; slug: string };

/** The fields of a business that link a live business with its practice copy (sandbox). */
export type SandboxFields = {
  id: string;
  sandboxOfId?: string | null;
  sandboxOf?: NamedBusiness | null;
  currentSandbox?: (NamedBusiness & { active: boolean }) | null;
};

type Missing = null | undefined;

export function isSandboxBusiness(business: SandboxFields | Missing): boolean {
  return Boolean(business?.sandboxOfId);
}

/** The id of the live business that a practice copy belongs to; null for a live business. */
export function liveBusinessIdOf(business: SandboxFields | Missing): string | null {
  return business?.sandboxOfId || business?.sandboxOf?.id || null;
}

/** Returns the practice copy that can be entered from a live business now, or null. */
export function enterableSandboxOf(business: SandboxFields | Missing): { id: string; slug: string } | null {
  const sandbox = business && !isSandboxBusiness(business) ? business.currentSandbox : null;
  return sandbox?.active ? { id: sandbox.id, slug: sandbox.slug } : null;
}

/** Practice copies are entered from their live business, never picked from the list. */
export function businessesForPicker<M extends { business: SandboxFields | Missing }>(
  memberships: readonly M[],
): M[] {
  return memberships.filter((membership) => !isSandboxBusiness(membership.business));
}

const SANDBOX_NAME_MARKER = /\s*[·•‧]\s*(?:تمرین|محیط\s*تست)\s*$/;

export function businessDisplayName(business: (SandboxFields & { name?: string | null }) | Missing): string {
  if (!business) return "";
  const ownName = business.name?.trim() ?? "";
  if (!isSandboxBusiness(business)) return ownName;
  return business.sandboxOf?.name?.trim() || ownName.replace(SANDBOX_NAME_MARKER, "").trim() || ownName;
}
