import { readBankTerminalCredential } from "./credential";
import type { TerminalLocalState } from "./local-state";
import { localStateKeys } from "./local-state-keys";
import { isUnfinished, type TerminalCheckoutWorkflow } from "./service-context";

/**
 * An iPhone that was set up from another one's backup finds that one's card payments, but not the key with which they
 * could be finished. Left in place they would hold up the sale and the sign-out for good.
 */
export async function isWorkOfAnotherPhone(state: TerminalLocalState): Promise<boolean> {
  const workflows = await state.list<TerminalCheckoutWorkflow>(localStateKeys.allWorkflows);
  const open: { businessId: string }[] = workflows.filter(isUnfinished);
  for (const prefix of [localStateKeys.allGuards, localStateKeys.allRefundProofs]) {
    open.push(...(await state.list<{ businessId: string }>(prefix)));
  }
  for (const businessId of new Set(open.map((work) => work.businessId))) {
    const hasNoKey = await readBankTerminalCredential(businessId).then(
      (key) => key === null,
      // A keychain that cannot be read now proves nothing.
      () => false,
    );
    if (hasNoKey) return true;
  }
  return false;
}
