export type ScanTone = "success" | "warning" | "error";

/** Makes the camera pane flash once. Each flash needs a new `key`. */
export type SaleScanPulse = { tone: ScanTone; key: number };
