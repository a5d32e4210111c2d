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
  /** Stores the draft on the phone without delay. Resolves when that is done. */
  writeNow: (draft: InventoryDocumentDraft) => Promise<void>;
  issueDocument: (document: StockDocumentBody) => Promise<IssuedDocument>;
  issueCount: (request: CountRequest) => Promise<IssuedDocument>;
};

/** The document was not sent because values are missing or invalid. The message lists the first two problems. */
export class IncompleteDocumentError extends Error {
  readonly name = "IncompleteDocumentError";
  constructor(sentences: string[]) {
    super(sentences.slice(0, 2).join("\n"));
  }
}

/** The count that the form shows as started was cancelled on the service. The user must agree to start a new one. */
export class CountGivenUpError extends Error {
  readonly name = "CountGivenUpError";
  constructor() {
    super("این شمارش کنار گذاشته شده است.");
  }
}

/**
 * Sends a stock document or count. Stores its ids on the phone before the request, so that the service recognizes a
 * retry as the same document, even after an app restart.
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

  // Validate with placeholder ids first, so that an incomplete document leaves no ids in the form.
  if (isCount) built(countUnder("probe"));
  else built(documentWith(() => "probe"));

  const ids = takeSubmissionIds(form, today);
  await writeNow(form.getState());
  if (!isCount) return issueDocument(built(documentWith(newStockDocumentId)));
  const newId = () => {
    // Called only if the count was cancelled on the service. If the form already shows when that count started, the
    // user must first agree to a new count with a new start time.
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

/** Builds the request for a goods receipt. Does not validate its lines, because the service does. */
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
