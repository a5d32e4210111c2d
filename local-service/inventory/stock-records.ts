/*
 * Defines the shape of stock documents and their lines, and builds the sample list that the
 * handlers start from. Compact rows are expanded into full records with shared defaults, then the
 * cancelled and the open count records are adjusted to fit their status. Callers add to the list
 * and change its records in place, so stockDocumentsOf has to return the same list on later calls.
 */
import { newStockDocumentId } from "@/domain/documents/stock-document-id";
import type { StockDocumentStatus, StockDocumentType } from "@/domain/inventory/stock-labels";
import { MAIN_BRANCH, SECOND_BRANCH } from "../sample/branches";
import { type Place, records } from "../shop";

export interface StockLine {
  id: string;
  variantId: number;
  /**
   * Signed change in the document's branch: negative takes stock out, positive brings it in. For a
   * count, it is the counted quantity minus the snapshot.
   */
  quantity: number;
  unitCost: number | null;
  snapshotQuantity: number | null;
  /**
   * Null until someone has counted the variant, and on documents that are not counts.
   */
  countedQuantity: number | null;
  targetVariantId: number | null;
}

export interface StockRecord {
  id: string;
  type: StockDocumentType;
  /**
   * Null until the document is issued, as are value and journalEntryNumber.
   */
  number: number | null;
  status: StockDocumentStatus;
  branchId: number;
  /**
   * When set, the goods leaving branchId arrive in this branch.
   */
  targetBranchId: number | null;
  docDate: string;
  createdAt: string;
  snapshotAt: string | null;
  reason: string | null;
  value: number | null;
  journalEntryNumber: number | null;
  cancelledAt: string | null;
  cancelEntryNumber: number | null;
  lines: StockLine[];
  /** The branch's stock when the count began, by variant id. Has all variants, as any may be added to the count. */
  stockAtStart?: Map<number, number>;
  /** The document as sent, in JSON. A different one with the same id is rejected. Empty for counts and samples. */
  sent: string;
}

const DAY = 86_400_000;

/** Sample stock documents, newest first. The sample stock already includes their quantities. */
function sampleStockDocuments({ business }: Place): StockRecord[] {
  if (business.filled === "empty") return [];
  // Each row is type, reason, age in days, pairs of variant id and quantity, and optional fields
  // that override the defaults.
  const rows: [StockDocumentType, string | null, number, [number, number][], Partial<StockRecord>?][] = [
    [
      "COUNT",
      "شمارش پایان ماه قفسه‌های پخت‌وپز",
      0,
      [
        [10, 0],
        [20, -1],
        [30, 2],
      ],
      { status: "COUNTING", number: null },
    ],
    [
      "TRANSFER",
      "شارژ قفسهٔ نارمک برای آخر هفته",
      1,
      [
        [10, -2],
        [70, -4],
      ],
      { targetBranchId: SECOND_BRANCH },
    ],
    ["WASTE", "لب‌پر شده در جابه‌جایی انبار، غیر قابل فروش حتی با تخفیف", 1, [[80, -1]]],
    ["ADJUSTMENT", "پیدا شدن کارتن جا مانده", 2, [[130, 6]]],
    [
      "ISSUE",
      null,
      3,
      [
        [140, -1],
        [150, -2],
      ],
    ],
    [
      "PURCHASE_RECEIPT",
      null,
      4,
      [
        [10, 10],
        [20, 12],
        [30, 6],
        [40, 8],
      ],
    ],
    [
      "COUNT",
      "انبارگردانی ماهانه",
      6,
      [
        [50, -1],
        [60, 1],
      ],
    ],
    ["ADJUSTMENT", "ثبت اشتباه", 6, [[130, -3]], { status: "CANCELLED" }],
    [
      "OPENING",
      null,
      30,
      [
        [10, 5],
        [20, 5],
        [30, 5],
      ],
    ],
  ];
  return rows.map(([type, reason, daysAgo, moves, more], index) => {
    // Ten minutes per row keep documents of the same day in order: the two from one day ago lie
    // ten minutes apart.
    const createdAt = new Date(Date.now() - daysAgo * DAY - index * 600_000).toISOString();
    const isCount = type === "COUNT";
    // Numbers count down with age, from 8 for the transfer to 1 for the opening. The value uses
    // one flat cost, so the transfer of 2 and 4 is worth 6 × 420,000 = 2,520,000. Counts start
    // from a snapshot of 8, so a quantity of -1 means 7 were counted. The overrides come last to
    // replace these defaults.
    const record: StockRecord = {
      id: newStockDocumentId(),
      type,
      number: rows.length - index,
      status: "ISSUED",
      branchId: MAIN_BRANCH,
      targetBranchId: null,
      docDate: createdAt.slice(0, 10),
      createdAt,
      snapshotAt: isCount ? createdAt : null,
      reason,
      value: moves.reduce((sum, [, quantity]) => sum + Math.abs(quantity) * 420_000, 0),
      journalEntryNumber: 240 - index,
      cancelledAt: null,
      cancelEntryNumber: null,
      lines: moves.map(([variantId, quantity]) => ({
        id: newStockDocumentId(),
        variantId,
        quantity,
        unitCost: null,
        snapshotQuantity: isCount ? 8 : null,
        countedQuantity: isCount ? 8 + quantity : null,
        targetVariantId: null,
      })),
      sent: "",
      ...more,
    };
    if (record.status === "CANCELLED") {
      record.cancelledAt = createdAt;
      record.cancelEntryNumber = 241;
    }
    // An open count has not been issued, so it has no value or journal entry yet. Its lines go
    // back to uncounted, which drops the -1 and 2 from the rows but keeps the snapshot of 8.
    if (record.status === "COUNTING") {
      record.value = record.journalEntryNumber = null;
      for (const line of record.lines) {
        line.quantity = 0;
        line.countedQuantity = null;
      }
    }
    return record;
  });
}

export const stockDocumentsOf = records("stock-documents", sampleStockDocuments);
