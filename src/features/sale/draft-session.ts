import AsyncStorage from "@react-native-async-storage/async-storage";
import { isMeaningfulSaleDraft, readSaleDraft, saleDraftKeyFor, saleDraftPersistence } from "./draft";
import { frozenTerminalWorkflow } from "./frozen-workflow";
import type { SaleDraft } from "./sale";
import { forgetLastBranch, readLastBranch } from "./sale-memory";
import { useSellFlowStore } from "./store";

const SAVE_DELAY_MS = 1000;

type DraftEvents = {
  /** Called once the store has the business's sale. `isRestored`: loaded from storage, with items or payments. */
  onReady(opened: { isRestored: boolean }): void;
  onFailed(error: unknown): void;
};

const sale = () => useSellFlowStore.getState();
const holdsSaleOf = (businessId: string | null) => sale().draftReady && sale().draftBusinessId === businessId;

/**
 * The result of `revisionFor` when the sale in the store was loaded, or last changed while its draft was open. Clearing
 * the stored draft, usually because the sale was recorded, makes this revision outdated. `persist` then does not save
 * the sale again, although it is still in the store.
 */
let seenRevision = 0;

/**
 * Loads the business's unfinished sale into the store and saves its changes until the returned function is called. If
 * that function is called while the sale is still loading, the result is ignored.
 */
export function openSaleDraft(businessId: string | null, { onReady, onFailed }: DraftEvents): () => void {
  let isOpen = true;
  let stopSaving: (() => void) | undefined;
  restoreDraft(businessId, () => isOpen).then(
    (draft) => {
      if (!isOpen || !draft) return;
      stopSaving = keepSaved(businessId, textOf(draft));
      onReady({ isRestored: Boolean(draft.items?.length || draft.payments?.length) });
    },
    (error) => {
      if (isOpen) onFailed(error);
    },
  );
  return () => {
    isOpen = false;
    stopSaving?.();
    leaveBranch(businessId).catch(() => {});
  };
}

/**
 * If the user switched to another branch but added no items, resets the branch, so that the next sale asks for it
 * instead of silently using the other one.
 */
async function leaveBranch(businessId: string | null): Promise<void> {
  const lastBranchId = await readLastBranch(businessId);
  const { branchId, items, exchange, setBranchId } = sale();
  const isOther = lastBranchId !== null && branchId !== 0 && branchId !== lastBranchId;
  if (!isOther || !holdsSaleOf(businessId) || items.length > 0 || exchange) return;
  forgetLastBranch(businessId);
  setBranchId(0);
  saveNow(businessId);
}

const textOf = (draft: Partial<SaleDraft>) => (isMeaningfulSaleDraft(draft) ? JSON.stringify(draft) : null);

/**
 * Loads the stored draft into the store and returns it. Returns `{}` if there is none, or if the store still has the
 * business's sale. Returns null if the draft was closed meanwhile, or if another call, perhaps for another business,
 * has superseded this one.
 */
async function restoreDraft(
  businessId: string | null,
  isOpen: () => boolean,
): Promise<Partial<SaleDraft> | null> {
  const { draftReady, draftBusinessId, beginDraftHydration } = sale();
  if (draftReady && draftBusinessId !== businessId) saveNow(draftBusinessId);
  if (!beginDraftHydration(businessId)) return {};

  const stored = await readStoredDraft(saleDraftKeyFor(businessId));
  const workflow = businessId ? await frozenTerminalWorkflow.call(businessId) : null;
  if (!isOpen() || !sale().finishDraftHydration(businessId, stored)) return null;
  seenRevision = saleDraftPersistence.revisionFor(saleDraftKeyFor(businessId));
  if (workflow) useSellFlowStore.setState({ branchId: workflow.request.branchId });
  sale().freezeForTerminal(workflow?.id ?? null);
  return isMeaningfulSaleDraft(stored) ? sale().toDraft() : {};
}

/** Returns the stored draft, or `{}`. Invalid JSON stays in storage until the next save replaces or removes it. */
async function readStoredDraft(key: string): Promise<Partial<SaleDraft>> {
  try {
    const text = await AsyncStorage.getItem(key);
    if (!text) return {};
    const draft = readSaleDraft(JSON.parse(text));
    if (isMeaningfulSaleDraft(draft)) return draft;
    await saleDraftPersistence.clear(key);
  } catch {}
  return {};
}

/** Ignores errors, because while the sale is open, its next change saves it again. */
function saveNow(businessId: string | null): void {
  saleDraftPersistence.persist(saleDraftKeyFor(businessId), sale().toDraft(), seenRevision).catch(() => {});
}

/**
 * If the store has the business's sale, saves it immediately, without the delay that combines several changes into one
 * save.
 */
export function saveHeldSale(businessId: string | null): void {
  if (holdsSaleOf(businessId)) saveNow(businessId);
}

/**
 * Saves the sale after each change, until the returned function is called. `savedText` is the stored draft as JSON, or
 * null if it is missing or unknown.
 */
function keepSaved(businessId: string | null, savedText: string | null): () => void {
  const key = saleDraftKeyFor(businessId);
  let timer: ReturnType<typeof setTimeout> | undefined;

  function saveSoon() {
    clearTimeout(timer);
    const draft = sale().toDraft();
    const text = textOf(draft);
    const revision = seenRevision;
    if (text === savedText) return;
    timer = setTimeout(async () => {
      const outcome = await saleDraftPersistence.persist(key, draft, revision).catch(() => "stale");
      if (outcome !== "stale") savedText = text;
    }, SAVE_DELAY_MS);
  }

  saveSoon();
  const stopListening = useSellFlowStore.subscribe(() => {
    const revision = saleDraftPersistence.revisionFor(key);
    if (revision !== seenRevision) savedText = null;
    seenRevision = revision;
    saveSoon();
  });
  return () => {
    stopListening();
    clearTimeout(timer);
    saveHeldSale(businessId);
  };
}
