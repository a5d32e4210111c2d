import { fieldError, nameIn } from "./field-texts";
import type { ReviewDraft } from "./review-draft";

const PRESET_ROW = "product:presetId";
const DETACH = "قطع اتصال به الگوی تنوع";

const titlesOf = (variants: readonly { title: string }[]) => variants.map(({ title }) => title).join("، ");

export function addPresetRow(draft: ReviewDraft) {
  const { proposal, baseline, lookups } = draft;
  const { presetId } = proposal;
  if (presetId === undefined || presetId === baseline.presetId) return;
  const currentPreset = nameIn(lookups.presets, baseline.presetId);
  const common = {
    id: PRESET_ROW,
    kind: "preset",
    field: "presetId",
    group: "تنوع‌ها",
    currentLabel:
      baseline.variants.length > 0 ? `${currentPreset} — ${titlesOf(baseline.variants)}` : currentPreset,
  } as const;
  if (presetId === null) {
    draft.add({
      ...common,
      label: DETACH,
      proposedLabel: "تنوع‌های فعلی حفظ می‌شوند و مستقل از الگو خواهند بود",
      read: (state) => state.presetId,
      write: (state) => ({ ...state, presetId: null }),
    });
    return;
  }

  const preset = lookups.presets.find(({ id }) => id === presetId);
  const variants = preset?.variants ?? [];
  const priced = preset?.currencyId == null ? "" : `؛ ${nameIn(lookups.currencies, preset.currencyId)}`;
  const currencyId = preset?.currencyId ?? baseline.currencyId;
  draft.add({
    ...common,
    label: "اعمال الگوی تنوع",
    proposedLabel: `${preset?.title ?? "الگوی نامعتبر"} — ${titlesOf(variants) || "بدون تنوع"}${priced}`,
    destructive: baseline.variants.length > 0,
    error:
      fieldError("presetId", presetId, lookups) ??
      (variants.length > 0 ? undefined : "جزئیات این الگو در دسترس نیست؛ آن را از بخش تنوع‌ها انتخاب کنید."),
    read: (state) => [state.presetId, state.variants, state.currencyId],
    write: (state) =>
      preset?.variants ? { ...state, presetId, currencyId, variants } : { ...state, presetId },
  });
}

/**
 * Variant changes that require detaching the product from its preset. The preset determines these fields, and which
 * variants exist, for all its products.
 */
const OWN_FIELDS = ["add", "remove", "title", "attributes", "price", "discountPercent"];

export function addDetachRow(draft: ReviewDraft) {
  const { baseline, lookups } = draft;
  const own = draft.rows.filter(
    ({ kind, field }) => kind === "variant" && field !== undefined && OWN_FIELDS.includes(field),
  );
  if (!baseline.presetId || own.length === 0) return;
  if (!draft.find(PRESET_ROW)) {
    draft.add({
      id: PRESET_ROW,
      kind: "preset",
      field: "presetId",
      group: "تنوع‌ها",
      label: DETACH,
      currentLabel: nameIn(lookups.presets, baseline.presetId),
      proposedLabel: "این محصول با تغییرهای انتخاب‌شده مستقل از الگو ذخیره می‌شود",
      read: (state) => state.presetId,
      write: (state) => ({ ...state, presetId: null }),
    });
  }
  for (const row of own) row.requires.push(PRESET_ROW);
}
