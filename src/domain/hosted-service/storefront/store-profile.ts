/**
 * Holds length limits for store and SEO texts and picks the title to show for a store.
 */
export const STORE_TITLE_MAX = 120;
export const STORE_CATEGORY_MAX = 100;
export const STORE_DESCRIPTION_MAX = 2000;
export const STORE_KEYWORDS_MAX = 1000;
export const BRAND_URL_MAX = 2048;
export const SEO_TITLE_SOFT_MAX = 60;
export const SEO_TITLE_HARD_MAX = 70;
export const SEO_DESCRIPTION_SOFT_MAX = 160;
export const SEO_DESCRIPTION_HARD_MAX = 180;
export const STORE_TITLE_FALLBACK = "فروشگاه";

/**
 * Blank text becomes null, so in the title lookup a store title of only spaces gives way to the
 * name.
 */
export function normalizeBrandField(text: string | null | undefined): string | null {
  return text?.replace(/\s+/g, " ").trim() || null;
}

export function resolveStoreTitle(store: { storeTitle?: string | null; name?: string | null }): string {
  return normalizeBrandField(store.storeTitle) ?? normalizeBrandField(store.name) ?? STORE_TITLE_FALLBACK;
}
