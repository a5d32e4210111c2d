/*
 * Keeps an editable list of spec rows for a sheet, apart from the form's specs until it is
 * confirmed. When the sheet opens, the rows are either kept from before or seeded from the specs;
 * if those were empty, suggestions are filled in on a later render, once there are any. Edits find
 * their row by local id, and removed suggestions are remembered so that a later fill skips them.
 * Confirming returns the complete rows and empties the draft.
 */
import { useState } from "react";
import { haptic } from "@/ui/haptic";
import {
  buildSpecKey,
  completeRows,
  createRowId,
  resolveDraftOnOpen,
  type SpecDraftRow,
  type SpecInput,
  type SpecSuggestion,
  seedRows,
  signatureOf,
} from "./specs";
import type { SpecDefinition } from "./specs-api";

export const MAX_SPEC_ROWS = 60;

const suggestedRow = ({ definitionId, label, origin }: SpecSuggestion): SpecDraftRow => ({
  localId: createRowId(),
  definitionId,
  label,
  value: "",
  suggestion: origin,
});

type SpecsDraftOptions = {
  isOpen: boolean;
  /** The product's specs as they are in the form. */
  specs: readonly SpecInput[];
  suggestions: readonly SpecSuggestion[];
};

/** The rows of the specs sheet. Rows edited but not confirmed are still there when the sheet is opened again. */
export function useSpecsDraft({ isOpen, specs, suggestions }: SpecsDraftOptions) {
  // Undefined means that there is no draft, which also stops suggestions from being filled in
  // right after `confirm`.
  const [rows, setRows] = useState<SpecDraftRow[]>();
  const [editingId, setEditingId] = useState<string>();
  const [seed, setSeed] = useState({ signature: "", isEmpty: true, isFilled: false });
  const [dismissed, setDismissed] = useState<ReadonlySet<number>>(new Set());
  const [wasOpen, setWasOpen] = useState(false);

  // Setting state during render makes React render again before it shows outdated rows. Updating
  // `wasOpen` makes this branch run once per change, not in a loop.
  if (isOpen !== wasOpen) {
    setWasOpen(isOpen);
    if (isOpen) {
      setEditingId(undefined);
      if (resolveDraftOnOpen({ parked: rows, record: specs, seedSignature: seed.signature }) === "seed") {
        setRows(seedRows(specs));
        setSeed({ signature: signatureOf(specs), isEmpty: specs.length === 0, isFilled: false });
      }
    }
  } else if (isOpen && rows && seed.isEmpty && !seed.isFilled && suggestions.length > 0) {
    // If the product has no specs, add the suggestions from its categories and from earlier products, but only once.
    setSeed({ ...seed, isFilled: true });
    const keys = new Set(rows.map(({ label }) => buildSpecKey(label)));
    // Adding each key while filtering also drops duplicates among the suggestions: of two with the
    // same key, only the first is kept.
    const missing = suggestions.filter(({ label, definitionId }) => {
      const key = buildSpecKey(label);
      if (!key || keys.has(key) || dismissed.has(definitionId)) return false;
      keys.add(key);
      return true;
    });
    // With 2 rows and 70 missing suggestions, the first 58 are added.
    setRows([...rows, ...missing.map(suggestedRow)].slice(0, MAX_SPEC_ROWS));
  }

  const change = (next: (held: SpecDraftRow[]) => SpecDraftRow[]) => setRows((held) => next(held ?? []));
  const changeRow = (localId: string, fields: Partial<SpecDraftRow>) =>
    change((held) => held.map((row) => (row.localId === localId ? { ...row, ...fields } : row)));
  const append = (row: SpecDraftRow) =>
    change((held) => (held.length < MAX_SPEC_ROWS ? [...held, row] : held));

  return {
    rows: rows ?? [],
    editingId,
    setEditingId,
    add: () => {
      haptic.impact();
      const row = { localId: createRowId(), label: "", value: "" };
      append(row);
      setEditingId(row.localId);
    },
    addSuggestion: (suggestion: SpecSuggestion) => {
      haptic.selection();
      setDismissed((held) => new Set([...held].filter((id) => id !== suggestion.definitionId)));
      append(suggestedRow(suggestion));
    },
    pickDefinition: (localId: string, { id, label }: SpecDefinition) => {
      haptic.selection();
      changeRow(localId, { label, definitionId: id, suggestion: undefined });
      setEditingId(undefined);
    },
    // A typed label may no longer match the definition, so the link to it is dropped; `typeValue`
    // keeps the link.
    typeLabel: (localId: string, label: string) =>
      changeRow(localId, { label, definitionId: undefined, suggestion: undefined }),
    typeValue: (localId: string, value: string) => changeRow(localId, { value, suggestion: undefined }),
    move: (localId: string, by: 1 | -1) => {
      haptic.selection();
      change((held) => {
        const from = held.findIndex((row) => row.localId === localId);
        const to = from + by;
        // The first row cannot move up: `to` would be -1, which `with` counts from the end. For
        // rows A, B, C, moving C by -1 swaps indexes 2 and 1 and gives A, C, B.
        if (from < 0 || to < 0 || to >= held.length) return held;
        return held.with(from, held[to]).with(to, held[from]);
      });
    },
    remove: ({ localId, suggestion, definitionId }: SpecDraftRow) => {
      haptic.warning();
      // Only a row that still has its suggestion mark counts as dismissed; typing in it or picking
      // a definition clears the mark.
      if (suggestion && definitionId !== undefined) setDismissed((held) => new Set([...held, definitionId]));
      change((held) => held.filter((row) => row.localId !== localId));
      if (editingId === localId) setEditingId(undefined);
    },
    /** Returns the complete specs and discards the rows, so that the next opening starts from the specs in the form. */
    confirm: (): SpecInput[] => {
      haptic.success();
      // `rows` keeps this render's list, so `completeRows` below still sees it after the state is
      // cleared.
      setRows(undefined);
      setEditingId(undefined);
      return completeRows(rows ?? []);
    },
  };
}
