export type ScanTone = "success" | "warning" | "error";

/** Each one lets the camera pane flash once. */
export type SaleScanPulse = { tone: ScanTone; key: number };
