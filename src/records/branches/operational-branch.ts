// Every sale, purchase and change of stock belongs to a branch. These rules determine which branch it is.

type BranchList = readonly { id: number }[];
type BranchId = number | null | undefined;

export type OperationalBranchState = "loading" | "error" | "empty" | "ready";

const isBranchId = (id: unknown): id is number => Number.isFinite(id) && Number(id) > 0;

export function isOperationalBranchIdValid(branches: BranchList, id: BranchId): id is number {
  return isBranchId(id) && branches.some((branch) => branch.id === id);
}

/** Returns null if the user has to choose, or if there are no branches. */
export function resolveDraftOperationalBranchId(choice: {
  branches: BranchList;
  currentBranchId?: number | null;
  preferredBranchId?: number | null;
}): number | null {
  const { branches, currentBranchId, preferredBranchId } = choice;
  if (branches.length === 1) return branches[0].id;
  return [currentBranchId, preferredBranchId].find((id) => isOperationalBranchIdValid(branches, id)) ?? null;
}

export function isInventoryAttributedToBranch(branchId: BranchId, attributedBranchId: BranchId): boolean {
  return isBranchId(branchId) && attributedBranchId === branchId;
}

/** Whether a form must clear its stock figures because they are not those of its current branch. */
export function shouldClearInventoryAttribution(form: {
  hasBranchBoundInventory: boolean;
  resolvedBranchId: BranchId;
  attributedBranchId: BranchId;
}): boolean {
  return (
    form.hasBranchBoundInventory &&
    !isInventoryAttributedToBranch(form.resolvedBranchId, form.attributedBranchId)
  );
}

/** Whether to switch to `resolvedBranchId`. False if the user has chosen a branch while it was being determined. */
export function shouldApplyResolvedOperationalBranch(
  branchIdAtStart: BranchId,
  branchIdNow: BranchId,
  resolvedBranchId: BranchId,
): boolean {
  return branchIdNow === branchIdAtStart && resolvedBranchId !== branchIdAtStart;
}

export function isOperationalBranchResolutionSessionCurrent<Session>(sessions: {
  resolutionSession: Session;
  currentSession: Session;
  initializedSession: Session;
}): boolean {
  const { resolutionSession, currentSession, initializedSession } = sessions;
  return resolutionSession === currentSession && initializedSession === resolutionSession;
}

/** `branches` is null or undefined until the list has loaded. */
export function resolveOperationalBranchState(
  branches: BranchList | null | undefined,
  hasFailed: boolean,
): OperationalBranchState {
  if (branches && branches.length > 0) return "ready";
  if (hasFailed) return "error";
  return branches ? "empty" : "loading";
}
