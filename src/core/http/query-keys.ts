/** Keys that features refetch after changes of their own, without knowing who reads them. */
export const attentionKeys = { attention: () => ["dashboard", "attention"] as const };
export const storeGuideKeys = { setup: () => ["dashboard", "setup"] as const };
