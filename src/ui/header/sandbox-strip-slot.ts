import type { ReactNode } from "react";
import { slot } from "@/core/slot";

/** The bar that tells a practice shop from a real one. Both are filled before anything is drawn. */
export const sandboxStripSlot = slot<() => ReactNode>("sandbox strip");
export const sandboxStripShownSlot = slot<() => boolean>("sandbox strip shown");

/** What the strip takes off the spacing above it. */
export const SANDBOX_STRIP_HEADER_OFFSET = 8;
