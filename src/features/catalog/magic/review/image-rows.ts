import type { DraftImage } from "../../product-form/draft-images";
import { fieldError, fieldLabel, imageName } from "./field-texts";
import type { ReviewDraft } from "./review-draft";
import { isSameValue } from "./same-value";
import type { ImageChange, MagicFormState } from "./types";

const FIELDS = [
  ["imageTitle", "عنوان تصویر"],
  ["imageType", "نوع تصویر"],
  ["isActive", "وضعیت تصویر"],
  ["sortOrder", "جایگاه تصویر"],
] as const;

export const UNKNOWN_IMAGE = "تصویر پیشنهادی در فرم محصول موجود نیست.";

export function addImageRows(draft: ReviewDraft) {
  for (const [position, change] of (draft.proposal.imageChanges ?? []).entries()) {
    const place = draft.baseline.images.findIndex(({ assetId }) => assetId === change.assetId);
    const image = draft.baseline.images[place];
    if (!image) addUnmatchedRow(draft, position);
    else if (change.operation === "remove") addRemoveRow(draft, image, imageName(image.imageTitle, place));
    else addFieldRows(draft, change, image, imageName(image.imageTitle, place));
  }
}

function addUnmatchedRow(draft: ReviewDraft, position: number) {
  draft.add({
    id: `image:unmatched:${position}`,
    kind: "image",
    group: "تصاویر",
    label: "ویرایش تصویر",
    currentLabel: "تصویر مشخص نیست",
    proposedLabel: "تصویر پیشنهادی",
    error: UNKNOWN_IMAGE,
    read: () => undefined,
    write: (state) => state,
  });
}

function addRemoveRow(draft: ReviewDraft, { assetId }: DraftImage, group: string) {
  draft.add({
    id: `image:${assetId}:remove`,
    kind: "image",
    field: "remove",
    imageId: assetId,
    group,
    label: "حذف تصویر",
    currentLabel: group,
    proposedLabel: "این تصویر از محصول حذف می‌شود",
    destructive: true,
    read: ({ images }) => images.find((image) => image.assetId === assetId),
    write: (state) => ({ ...state, images: state.images.filter((image) => image.assetId !== assetId) }),
  });
}

function addFieldRows(draft: ReviewDraft, change: ImageChange, image: DraftImage, group: string) {
  const { baseline, lookups } = draft;
  const { assetId } = image;
  for (const [field, label] of FIELDS) {
    const value = change[field];
    if (value === undefined || isSameValue(value, image[field])) continue;
    const isPlace = field === "sortOrder";
    const isOutside = !Number.isInteger(value) || Number(value) >= baseline.images.length;
    draft.add({
      id: `image:${assetId}:${field}`,
      kind: "image",
      field,
      imageId: assetId,
      group,
      label,
      currentLabel: fieldLabel(field, image[field], baseline, lookups),
      proposedLabel: fieldLabel(field, value, baseline, lookups),
      error:
        fieldError(field, value, lookups) ??
        (isPlace && isOutside ? "جایگاه تصویر باید در محدوده تصاویر فعلی باشد." : undefined),
      read: ({ images }) =>
        isPlace ? images.map((one) => one.assetId) : images.find((one) => one.assetId === assetId)?.[field],
      write: (state) =>
        isPlace
          ? withImageAt(state, assetId, Number(value))
          : {
              ...state,
              images: state.images.map((one) => (one.assetId === assetId ? { ...one, [field]: value } : one)),
            },
    });
  }
}

function withImageAt(state: MagicFormState, assetId: string, place: number): MagicFormState {
  const moved = state.images.find((image) => image.assetId === assetId);
  if (!moved) return state;
  const images = state.images.filter((image) => image !== moved);
  images.splice(place, 0, moved);
  return { ...state, images };
}
