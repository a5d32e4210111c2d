/*
 * Turns proposed specs into review rows. The key that `buildSpecKey` makes from a label serves as
 * the spec's identity: it ties a change to the baseline, names the row and finds the spec again in
 * the form that is written to.
 */
import { buildSpecKey } from "../../product-form/specs";
import { NOTHING } from "./field-texts";
import type { ReviewDraft } from "./review-draft";
import type { MagicFormState, SpecChange } from "./types";

export function addSpecRows(draft: ReviewDraft) {
  for (const [position, change] of (draft.proposal.specs ?? []).entries())
    addSpecRow(draft, change, position);
}

function addSpecRow(draft: ReviewDraft, change: SpecChange, position: number) {
  const key = buildSpecKey(change.label);
  const [label, value] = [change.label.trim(), change.value?.trim() ?? ""];
  const matching = ({ specs }: MagicFormState) => specs.filter((spec) => buildSpecKey(spec.label) === key);
  const matches = matching(draft.baseline);
  const [target] = matches;
  const removes = change.operation === "remove";
  // Drops a removal without a target, a value that is already held, and an empty value for a spec
  // that does not exist.
  if (removes ? !target : value === (target?.value.trim() ?? "")) return;

  const isIncomplete = key === "" || (!removes && value === "");
  const name = label || "مشخصه";
  draft.add({
    id: `spec:${key || position}`,
    kind: "spec",
    group: "مشخصات محصول",
    label: removes ? `حذف ${name}` : name,
    currentLabel: target?.value.trim() || NOTHING,
    proposedLabel: removes ? "این مشخصه حذف می‌شود" : value || NOTHING,
    destructive: removes,
    error: isIncomplete
      ? "نام و مقدار مشخصه باید کامل باشد."
      : matches.length > 1
        ? "این مشخصه در فرم تکراری است؛ ابتدا تکرار آن را برطرف کنید."
        : undefined,
    read: matching,
    // An edit replaces the value alone, so the form's own spelling of the label stays: proposing «
    // جنس » with «جیر» leaves the label «جنس».
    write: (state) => {
      const isMeant = (spec: { label: string }) => buildSpecKey(spec.label) === key;
      if (removes) return { ...state, specs: state.specs.filter((spec) => !isMeant(spec)) };
      if (!target) return { ...state, specs: [...state.specs, { label, value }] };
      return { ...state, specs: state.specs.map((spec) => (isMeant(spec) ? { ...spec, value } : spec)) };
    },
  });
}
