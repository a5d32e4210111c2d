/** A run with one of these statuses has ended: the server is no longer working on it. */
export const STUDIO_TERMINAL_STATUSES = ["COMPLETED", "FAILED", "CANCELED"] as const;
