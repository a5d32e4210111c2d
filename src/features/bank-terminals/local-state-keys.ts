/** The keys of the entries in the local state, and the key prefixes for listing them. */
export const localStateKeys = {
  allWorkflows: "workflow:",
  workflows: (businessId: string) => `workflow:${businessId}:`,
  workflow: (businessId: string, workflowId: string) => `workflow:${businessId}:${workflowId}`,
  allCarts: "cart:",
  cart: (businessId: string) => `cart:${businessId}`,
  cancelCreation: (businessId: string, workflowId: string) => `cancel-creation:${businessId}:${workflowId}`,
  allGuards: "guard:",
  // No business id in the key, because this phone runs one operation at a time on a terminal, whatever the business.
  guard: (terminalId: string) => `guard:${terminalId}`,
  prepare: (attemptId: string) => `prepare:${attemptId}`,
  cancelPrepare: (attemptId: string) => `cancel-prepare:${attemptId}`,
  defaultTerminal: (businessId: string, userId: string, branchId: number) =>
    `default:${businessId}:${userId}:${branchId}`,
  executorRebind: (businessId: string) => `executor-rebind:${businessId}`,
  probeObservation: (businessId: string, executorId: string, terminalId: string) =>
    `probe-observation:${businessId}:${executorId}:${terminalId}`,
  allRefundProofs: "refund-proof:",
  refundProof: (businessId: string, resolutionId: string) => `refund-proof:${businessId}:${resolutionId}`,
  allReconciliationProofs: "reconciliation-proof:",
  reconciliationProof: (businessId: string, attemptId: string) =>
    `reconciliation-proof:${businessId}:${attemptId}`,
};
