import { slot } from "@/core/slot";

type FrozenWorkflow = { id: string; request: { branchId: number } };

/** The card-terminal checkout that still holds the business's sale. Null without card terminals. */
export const frozenTerminalWorkflow =
  slot<(businessId: string) => Promise<FrozenWorkflow | null>>("frozen terminal workflow");
