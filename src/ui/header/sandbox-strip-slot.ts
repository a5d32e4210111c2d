import type { ReactNode } from "react";
import { slot } from "@/core/slot";

/** The bar that marks a practice shop, and whether it is shown. Both slots are filled before the first render. */
export const sandboxStripSlot = slot<() => ReactNode>("sandbox strip");
export const sandboxStripShownHook = slot<() => boolean>("sandbox strip shown");

/** How much smaller the top padding of a header is while the strip is shown. */
export const SANDBOX_STRIP_HEADER_OFFSET = 8;
