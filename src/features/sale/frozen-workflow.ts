import { slot } from "@/core/slot";

type FrozenWorkflow = { id: string; request: { branchId: number } };

/** Returns the card-terminal checkout that still locks the business's sale, or null if there is none. */
export const frozenTerminalWorkflow =
  slot<(businessId: string) => Promise<FrozenWorkflow | null>>("frozen terminal workflow");
