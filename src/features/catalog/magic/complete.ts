import { CancelledError, useMutation } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { getAuthHeaders } from "@/core/http/authorized-fetch";
import { appendFile } from "@/core/http/file-part";
import { API_URL } from "@/core/http/server-address";
import { useBusinessStore } from "@/core/session/business-store";
import { Toast } from "@/ui/toast";
import { voiceFile } from "./voice-file";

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

export type ProductMagicReply = { success: true; message: string; payload: unknown };

/** Proposes a product's fields from what the user typed, photographed or said. */
export function useProductMagicComplete() {
  return useMutation({
    mutationFn: completeProduct,
    onError: (error) => {
      if (error instanceof CancelledError || error.name === "AbortError") return;
      Toast.show({ type: "error", text1: "خطا", text2: error.message });
    },
  });
}

async function completeProduct({
  signal,
  voiceUri,
  ...input
}: ProductMagicInput): Promise<ProductMagicReply> {
  const businessId = useBusinessStore.getState().currentBusinessId;
  const failIfOutdated = () => {
    const isSameBusiness = useBusinessStore.getState().currentBusinessId === businessId;
    if (signal?.aborted || !isSameBusiness) throw new CancelledError();
  };
  failIfOutdated();
  const form = new FormData();
  for (const [name, value] of formFields(input)) form.append(name, value);
  if (voiceUri != null) await appendFile(form, "voiceFile", voiceFile(voiceUri, "product-magic"));
  const headers = await getAuthHeaders();
  failIfOutdated();

  const response = await send(form, headers, signal);
  const reply = asRecord(await response?.json().catch(() => null));
  failIfOutdated();
  if (!response || !reply) throw new Error("پاسخ نامعتبر از سرور دریافت شد");
  if (response.ok && reply.success === true && reply.payload) {
    const message = filledText(reply.message) ?? "پیشنهاد هوشمند آماده شد";
    return { success: true, message, payload: reply.payload };
  }
  throw new Error(
    filledText(reply.error) ?? filledText(reply.message) ?? "خطا در تکمیل هوشمند اطلاعات محصول",
  );
}

/** Reading pictures and voice takes long, so this request has no time limit. Null when no reply came. */
async function send(body: FormData, headers: Record<string, string>, signal?: AbortSignal) {
  try {
    return await fetch(`${API_URL}/v0/products/ai-complete`, { method: "POST", headers, body, signal });
  } catch (error) {
    if (signal?.aborted) throw error;
    return null;
  }
}

/** Only what the user gave: an empty field would tell the server to leave it empty. */
function formFields(input: Omit<ProductMagicInput, "signal" | "voiceUri">): [string, string][] {
  const specs = (input.specs ?? [])
    .map(({ label, value }) => ({ label: label.trim(), value: value.trim() }))
    .filter(({ label, value }) => label && value);
  const fields: [string, string | undefined][] = [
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
  return fields.filter((field): field is [string, string] => field[1] !== undefined);
}

const filledText = (value: unknown) => (typeof value === "string" ? value.trim() || undefined : undefined);
const listText = (list: unknown[] | undefined) => (list?.length ? JSON.stringify(list) : undefined);
const amountText = (amount: number | null | undefined) =>
  amount != null && Number.isFinite(amount) && amount >= 0 ? String(amount) : undefined;
