/*
 * Makes a newly registered shop the current one and words the notice about it. The shop is set
 * from the registration reply first, then the business list is loaded and the list's own entry
 * replaces it if found. The role from the reply, or "OWNER" without one, is used both times.
 */
import { useBusinessStore } from "@/core/session/business-store";
import type { RegisteredShop } from "@/core/session/onboarding-service";
import { sandboxDomain } from "@/domain/sandbox/site-address";

/** Switches the app to the new shop, or to its practice copy if the server has created one. */
export async function enterNewShop(
  { business, selectedBusiness, sandbox }: RegisteredShop,
  token: string,
): Promise<void> {
  const { setCurrentBusiness, loadBusinesses } = useBusinessStore.getState();
  const role = selectedBusiness?.role ?? "OWNER";
  if (sandbox) {
    const { id, name, slug, active } = sandbox.sandbox;
    const live = sandbox.liveBusiness;
    setCurrentBusiness({ id, name, slug, active, sandboxOfId: live.id, sandboxOf: live }, role);
  } else if (business?.id && business.name && business.slug) {
    const { id, name, slug, active = true } = business;
    setCurrentBusiness({ id: String(id), name, slug, active }, role);
  }
  await loadBusinesses(token);
  // Read the state anew, because values taken from an earlier `getState()` do not change when the
  // list loads.
  const { currentBusinessId, getBusinessById } = useBusinessStore.getState();
  const membership = currentBusinessId ? getBusinessById(currentBusinessId) : undefined;
  if (membership) setCurrentBusiness(membership.business, role);
}

export function newShopNotice(shop: RegisteredShop, message: string): string {
  if (shop.sandbox) return "سایتت در حال آماده شدن است.";
  const slug = shop.business?.slug;
  // The domain in the reply goes before one built from the slug. With neither, the notice falls
  // back to `message`, and to a fixed text if that is empty.
  const domain = shop.storeDomain || (slug && sandboxDomain(slug));
  return domain ? `آدرس سایتت ${domain} است.` : message || "فروشگاهت ساخته شد.";
}
