/*
 * Keeps the user's changes apart from the proposed drafts and merges them only when rows are
 * needed. The step functions return new changes and leave their input untouched.
 */
import type { ProductDraft } from "@/domain/assistant/block-props";

type RowId = ProductDraft["id"];

export type ProductDraftRow = ProductDraft & { name: string };
export type ProductDraftEdit = Partial<Pick<ProductDraftRow, "name" | "price" | "stock">>;

/** The user's changes to the proposed rows. */
export type ProductDraftChanges = {
  added?: ProductDraft[];
  /**
   * Holds only the fields that were changed, for proposed and added rows alike.
   */
  edits?: Record<RowId, ProductDraftEdit>;
  removed?: RowId[];
};

/** The rows as shown and sent, with the changes applied. Fields that only the server uses are sent back unchanged. */
export function productDraftRows(
  drafts: readonly ProductDraft[],
  { added = [], edits = {}, removed = [] }: ProductDraftChanges,
): ProductDraftRow[] {
  // Edits are spread last, so they win: a proposed null name becomes "", then the edited name.
  // `includes` compares strictly, so 1 and "1" differ there.
  return [...drafts, ...added]
    .filter(({ id }) => !removed.includes(id))
    .map((row) => ({ ...row, name: row.name ?? "", ...edits[row.id] }));
}

export const isProductDraftComplete = ({ name, price }: Pick<ProductDraftRow, "name" | "price">): boolean =>
  name.trim() !== "" && price !== null && price > 0;

/**
 * Only ever grows, so an id isn't reused after a row is removed.
 */
let lastAdded = 0;

export function addRow({ added = [], ...changes }: ProductDraftChanges): ProductDraftChanges {
  lastAdded += 1;
  return { ...changes, added: [...added, { id: `added-${lastAdded}`, name: "", price: null, stock: null }] };
}

export const editRow =
  (id: RowId, edit: ProductDraftEdit) =>
  ({ edits = {}, ...changes }: ProductDraftChanges): ProductDraftChanges => ({
    ...changes,
    edits: { ...edits, [id]: { ...edits[id], ...edit } },
  });

/**
 * Only records the id; the row's edits stay in the changes but are no longer shown.
 */
export const removeRow =
  (id: RowId) =>
  ({ removed = [], ...changes }: ProductDraftChanges): ProductDraftChanges => ({
    ...changes,
    removed: [...removed, id],
  });
