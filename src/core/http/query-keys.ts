/** Query keys that any feature can refetch after a change, without importing the feature that owns the query. */
export const dashboardKeys = {
  all: ["dashboard"] as const,
  stats: <P>(params: P) => ["dashboard", "stats", params] as const,
};
export const attentionKeys = { attention: () => ["dashboard", "attention"] as const };
export const storeGuideKeys = { setup: () => ["dashboard", "setup"] as const };
