/*
 * Asks the server to complete a product from the form's current contents, and reads the reply into
 * a proposal. The input is flattened into pairs of field name and text, the request carries them
 * with an optional voice recording, and the payload is passed through shape readers before a
 * caller sees it. Failures are shown to the user here, except for cancellations.
 */
import { CancelledError, useMutation } from "@tanstack/react-query";
import { list, nullable, orNone, record, text } from "@/core/http/shape";
import { showFailure } from "@/ui/toast";
import type { MagicReply } from "../product-form/magic/magic-session";
import { filledText, requestCompletion } from "./request-completion";
import type { ProductMagicSuggestion, ProposedAttribute, VariantChange } from "./review/types";

/**
 * Only the first two image ids are sent; later ones are dropped without a message.
 */
const MAX_IMAGES = 2;

export type ProductMagicInput = {
  mode: "create" | "edit";
  formContext?: unknown;
  productId?: number | null;
  title?: string | null;
  description?: string | null;
  barcode?: string | null;
  price?: number | null;
  discountPercent?: number | null;
  currencyId?: number | null;
  selectedCategoryIds?: number[];
  inventoryQuantity?: number | null;
  imageAssetIds?: string[];
  variants?: unknown[];
  specs?: { label: string; value: string }[];
  voiceUri?: string | null;
  signal?: AbortSignal;
};

/** A mutation that proposes a product's fields from what the user typed, photographed or said. */
export function useProductMagicComplete() {
  return useMutation({
    // `signal` and `voiceUri` are taken out first because they are not form fields: one controls
    // the request, the other names a recording.
    mutationFn: async ({ signal, voiceUri, ...input }: ProductMagicInput) => {
      const { message, payload } = await requestCompletion({
        path: "/v0/products/ai-complete",
        fields: formFields(input),
        voice: { uri: voiceUri, namePrefix: "product-magic" },
        failedText: "خطا در تکمیل هوشمند اطلاعات محصول",
        signal,
      });
      return { message, payload: readProposal(payload) };
    },
    onError: (error) => {
      // A cancelled request is not a failure to report, so it ends without a toast.
      if (error instanceof CancelledError) return;
      showFailure(error);
    },
  });
}

/**
 * These readers are built when the module loads, each from the one before, so their order matters.
 */
const readAttribute = record<ProposedAttribute>({ keyName: text, value: text });
const readVariant = record<VariantChange>({ attributes: nullable(list(readAttribute)) });
const readProposal = record<MagicReply>({
  suggested: orNone(record<ProductMagicSuggestion>({ variants: orNone(list(readVariant)) })),
});

function formFields(input: Omit<ProductMagicInput, "signal" | "voiceUri">): [string, string | undefined][] {
  // A spec counts only if both its label and its value have text after trimming, so a half-filled
  // row is not sent.
  const specs = (input.specs ?? [])
    .map(({ label, value }) => ({ label: label.trim(), value: value.trim() }))
    .filter(({ label, value }) => label && value);
  // A field without a usable value is undefined. `currencyId` is tested for truth first, since
  // `amountText` alone would let 0 through as "0".
  return [
    ["mode", input.mode],
    ["formContext", input.formContext == null ? undefined : JSON.stringify(input.formContext)],
    ["productId", typeof input.productId === "number" ? String(input.productId) : undefined],
    ["title", filledText(input.title)],
    ["description", filledText(input.description)],
    ["barcode", filledText(input.barcode)],
    ["price", amountText(input.price)],
    ["discountPercent", amountText(input.discountPercent)],
    ["currencyId", input.currencyId ? amountText(input.currencyId) : undefined],
    ["selectedCategoryIds", listText(input.selectedCategoryIds)],
    ["inventoryQuantity", amountText(input.inventoryQuantity)],
    ["imageAssetIds", listText(input.imageAssetIds?.slice(0, MAX_IMAGES))],
    ["variants", listText(input.variants)],
    ["specs", listText(specs)],
  ];
}

/**
 * [3, 7] becomes "[3,7]". An empty list gives undefined, just like a missing one.
 */
const listText = (list: unknown[] | undefined) => (list?.length ? JSON.stringify(list) : undefined);
/**
 * Zero is a real amount and becomes "0", while null, NaN, infinite and negative numbers give
 * undefined.
 */
const amountText = (amount: number | null | undefined) =>
  amount != null && Number.isFinite(amount) && amount >= 0 ? String(amount) : undefined;
