/** A run that has come to one of these no longer changes. */
export const STUDIO_TERMINAL_STATUSES = ["COMPLETED", "FAILED", "CANCELED"] as const;
