/** Keys that features refetch after changes of their own, without knowing who reads them. */
export const dashboardKeys = {
  all: ["dashboard"] as const,
  stats: <P>(params: P) => ["dashboard", "stats", params] as const,
};
export const attentionKeys = { attention: () => ["dashboard", "attention"] as const };
export const storeGuideKeys = { setup: () => ["dashboard", "setup"] as const };
