import AsyncStorage from "@react-native-async-storage/async-storage";
import { createStore } from "zustand/vanilla";
import { asRecord } from "@/core/errors";

export type ReturnFields = {
  /** Quantity to return, by id of the order line. Lines of which nothing is returned have no entry. */
  quantities: Readonly<Record<number, number>>;
  reason: string;
  description: string;
  /** 0 means the amount calculated from the returned lines. */
  refundAmount: number;
  refundPaymentMethodId: number | null;
};

export const EMPTY_RETURN: ReturnFields = {
  quantities: {},
  reason: "",
  description: "",
  refundAmount: 0,
  refundPaymentMethodId: null,
};

const SAVE_DELAY_MS = 250;

export const hasReturnChanges = (fields: ReturnFields): boolean =>
  Object.keys(fields.quantities).length > 0 ||
  fields.reason.trim() !== "" ||
  fields.description.trim() !== "" ||
  fields.refundAmount > 0 ||
  fields.refundPaymentMethodId !== null;

/**
 * Creates the draft of an order's return. The user's input is stored on the phone until the return is recorded or
 * abandoned. A stored draft is dropped if the order has another revision, since its lines may have changed, or if items
 * were returned after the draft was begun, since this very return may have been recorded although its reply was lost.
 * `returnedBefore` is the quantity that had already been returned when the form was opened.
 */
export function createReturnDraft(
  key: string,
  returnedBefore: number,
  onOutdated: (isRevised: boolean) => void,
) {
  const state = createStore(() => ({ isLoaded: false, fields: EMPTY_RETURN }));
  let openRevision: number | null = null;
  let isOver = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function saveSoon() {
    clearTimeout(timer);
    timer = setTimeout(() => {
      const { fields } = state.getState();
      const text = JSON.stringify({ revisionNo: openRevision, returnedBefore, ...fields });
      AsyncStorage.setItem(key, text).catch(() => {});
    }, SAVE_DELAY_MS);
  }

  /** Loads the stored draft. While it is loading, `change` is a no-op, or it would overwrite the stored draft. */
  async function open(revisionNo: number): Promise<void> {
    if (isOver || revisionNo === openRevision) return;
    close();
    openRevision = revisionNo;
    state.setState({ isLoaded: false, fields: EMPTY_RETURN });
    const stored = await readStored(key);
    if (openRevision !== revisionNo) return;
    const isRevised = stored !== null && stored.revisionNo !== revisionNo;
    const isOutdated = isRevised || (stored?.returnedBefore ?? returnedBefore) !== returnedBefore;
    if (isOutdated) {
      await AsyncStorage.removeItem(key).catch(() => {});
      if (openRevision !== revisionNo) return;
      onOutdated(isRevised);
    }
    state.setState({ isLoaded: true, fields: (!isOutdated && stored?.fields) || EMPTY_RETURN });
    saveSoon();
  }

  function close() {
    clearTimeout(timer);
    openRevision = null;
  }

  return {
    state,
    open,
    close,
    change(changes: Partial<ReturnFields>) {
      const { isLoaded, fields } = state.getState();
      if (!isLoaded || isOver) return;
      state.setState({ fields: { ...fields, ...changes } });
      saveSoon();
    },
    /** Deletes the draft for good, because the return was recorded or abandoned. Never rejects. */
    async discard(): Promise<void> {
      isOver = true;
      close();
      await AsyncStorage.removeItem(key).catch(() => {});
    },
  };
}

export type ReturnDraft = ReturnType<typeof createReturnDraft>;

async function readStored(key: string) {
  try {
    const stored = asRecord(JSON.parse((await AsyncStorage.getItem(key)) ?? "null"));
    if (!stored) return null;
    const { revisionNo, returnedBefore } = stored;
    return { revisionNo: revisionOf(revisionNo), returnedBefore, fields: readFields(stored) };
  } catch {
    return null;
  }
}

const isNumber = (value: unknown): value is number => typeof value === "number";
const revisionOf = (value: unknown) => (isNumber(value) && value > 1 ? value : 1);

function readFields(stored: Record<string, unknown>): ReturnFields {
  const { reason, description, refundAmount, refundPaymentMethodId } = stored;
  const quantities = Object.entries(asRecord(stored.quantities) ?? {}).filter(
    ([lineId, quantity]) => Number.isFinite(Number(lineId)) && isNumber(quantity) && quantity > 0,
  );
  return {
    quantities: Object.fromEntries(quantities) as Record<number, number>,
    reason: typeof reason === "string" ? reason : "",
    description: typeof description === "string" ? description : "",
    refundAmount: isNumber(refundAmount) ? refundAmount : 0,
    refundPaymentMethodId: isNumber(refundPaymentMethodId) ? refundPaymentMethodId : null,
  };
}
