import { newStockDocumentId } from "@/domain/documents/stock-document-id";
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { leadingNumber, parseNumericInput } from "@/domain/inventory/line-quantity";
import {
  buildStockCount,
  buildStockDocument,
  businessDateText,
  ensureStockFormIds,
  type StockBuildResult,
  type StockDocumentBody,
} from "@/domain/inventory/stock-document";
import { convertArabicNumberToEnglish } from "@/domain/text/digits";
import type { InventoryDocumentInput } from "../older/records";
import type { IssuedDocument } from "../stock/api";
import type { CountRequest } from "../stock/count";
import type { InventoryDocumentDraft } from "./document-draft";
import { type DocumentForm, renewDocumentId } from "./document-form";

type StockSubmission = {
  form: DocumentForm;
  /** Puts the draft on the phone; settles when it is there. */
  writeNow: (draft: InventoryDocumentDraft) => Promise<void>;
  issueDocument: (document: StockDocumentBody) => Promise<IssuedDocument>;
  issueCount: (request: CountRequest) => Promise<IssuedDocument>;
};

/** The document cannot be sent as it is; the sentences are for the user. */
export class IncompleteDocumentError extends Error {
  readonly name = "IncompleteDocumentError";
  constructor(sentences: string[]) {
    super(sentences.slice(0, 2).join("\n"));
  }
}

/** Somebody has given up the count that is to be recorded. */
export class CountGivenUpError extends Error {
  readonly name = "CountGivenUpError";
  constructor() {
    super("این شمارش کنار گذاشته شده است.");
  }
}

/**
 * Sends a stock document or count. Its ids are on the phone before the request leaves: an attempt that follows, even
 * after a restart, is known to the server as the same document.
 */
export async function submitStockDocument(submission: StockSubmission): Promise<IssuedDocument> {
  const { form, writeNow, issueDocument, issueCount } = submission;
  const today = businessDateText(new Date());
  const isCount = form.getState().documentType === "COUNT";
  const documentWith = (makeId: () => string) => {
    const { documentType: type, stockIds, docDate, description: reason, ...draft } = form.getState();
    const ids = ensureStockFormIds(stockIds, draft.items, makeId);
    return buildStockDocument({ ...draft, type, docDate: docDate ?? today, reason }, ids);
  };
  const countUnder = (id: string) => {
    const { branchId, description: reason, items } = form.getState();
    return buildStockCount({ branchId, reason, items }, id);
  };

  // A document that is not complete leaves no ids behind.
  if (isCount) built(countUnder("probe"));
  else built(documentWith(() => "probe"));

  const ids = takeSubmissionIds(form, today);
  await writeNow(form.getState());
  if (!isCount) return issueDocument(built(documentWith(newStockDocumentId)));
  const newId = () => {
    // The form names the moment with which the shelf is compared: another one is for the user to choose.
    if (form.getState().countStartedAt !== null) throw new CountGivenUpError();
    const id = renewDocumentId(form);
    void writeNow(form.getState());
    return id;
  };
  return issueCount({ plan: built(countUnder(ids.document)), newId });
}

export function takeSubmissionIds(form: DocumentForm, today = businessDateText(new Date())) {
  const { stockIds, docDate, items } = form.getState();
  const ids = ensureStockFormIds(stockIds, items, newStockDocumentId);
  form.setState({ stockIds: ids, docDate: docDate ?? today });
  return ids;
}

function built<Body>(result: StockBuildResult<Body>): Body {
  if (result.ok) return result.value;
  throw new IncompleteDocumentError(result.errors);
}

/** A goods receipt goes out as it was typed; the server judges its lines. */
export function receiptOf(
  { description, items }: InventoryDocumentDraft,
  { branchId, supplierPartyId }: { branchId: number; supplierPartyId: string },
): InventoryDocumentInput {
  const text = description.trim();
  return {
    type: "GOODS_RECEIPT",
    branchId,
    ...(text ? { description: text } : {}),
    supplierPartyId,
    items: items.map(receiptLine),
  };
}

function receiptLine({ variantId, value, unitPrice }: InventoryDocumentItem) {
  const plainValue = convertArabicNumberToEnglish(value).replaceAll(",", "").trim();
  const price = parseNumericInput(unitPrice);
  return {
    variantId,
    value: leadingNumber(plainValue) ?? 0,
    ...(price === null ? {} : { unitPrice: price }),
  };
}
