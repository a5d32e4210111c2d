import { readBankTerminalCredential } from "./credential";
import type { TerminalLocalState } from "./local-state";
import { localStateKeys } from "./local-state-keys";
import { isUnfinished, type TerminalCheckoutWorkflow } from "./service-context";

/**
 * Tells whether the local state has unfinished card payments, refunds or connection tests of another phone. An iPhone
 * restored from another iPhone's backup has them, but not the credential in the keychain that is needed to finish them.
 * If they were kept, they would block sales and sign-out permanently.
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
      // If the keychain cannot be read right now, the credential may still be there.
      () => false,
    );
    if (hasNoKey) return true;
  }
  return false;
}
