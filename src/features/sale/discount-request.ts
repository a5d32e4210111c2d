import { useMutation } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { api } from "@/core/http/api";
import { toFiniteNumber } from "@/domain/orders/calculator";
import type { DiscountPreview, PreviewLine, PreviewTaxLine } from "@/domain/orders/discount-preview";
import type { SaleDiscountRequest } from "./pricing";

type Sent = Readonly<Record<string, unknown>>;

const MAX_DEPTH = 2;
const UNREADABLE = Number.NaN;

const numberOf = (value: unknown) => toFiniteNumber(value, UNREADABLE);
const isReadable = (value: unknown) => !Number.isNaN(numberOf(value));

/**
 * Asks the service to price a cart. Each call is one request; whoever asks decides which reply still counts, and
 * says what went wrong.
 */
export function useValidateDiscount() {
  return useMutation({
    mutationFn: async (request: SaleDiscountRequest): Promise<DiscountPreview> => {
      const body = { ...request, channel: request.channel ?? "MOBILE" };
      const { data, error } = await api.v0.discounts.validate.post(body);
      if (error || asRecord(data)?.success === false) throw new Error(messageOf(error ?? data));
      const preview = extractDiscountPreviewPayload(data);
      if (!preview) throw new Error("پیش‌نمایش تخفیف دریافت نشد");
      return preview;
    },
  });
}

function messageOf(failure: unknown, depth = 0): string {
  if (typeof failure === "string") return failure;
  const record = asRecord(failure);
  if (typeof record?.message === "string") return record.message;
  return record && "value" in record && depth < MAX_DEPTH
    ? messageOf(record.value, depth + 1)
    : "خطای نامشخص";
}

/** The preview in a reply, with or without its envelope. */
export function extractDiscountPreviewPayload(reply: unknown): DiscountPreview | undefined {
  const preview = [asRecord(reply), asRecord(asRecord(reply)?.payload)].find(isPreview);
  return preview && normalizeDiscountPreviewPayload(preview);
}

const isPreview = (record: Sent | undefined) =>
  [record?.subtotal, record?.discountTotal, record?.total].every(
    (total) => typeof total === "number" || typeof total === "string",
  );

/** Reads the numbers of a preview. A total that cannot be read becomes NaN, which no later check accepts. */
export function normalizeDiscountPreviewPayload(preview: Sent): DiscountPreview {
  const { grandTotal, taxRatePercent, taxLines, lines } = preview;
  return {
    ...preview,
    subtotal: numberOf(preview.subtotal),
    itemDiscountTotal: numberOf(preview.itemDiscountTotal),
    orderDiscountTotal: numberOf(preview.orderDiscountTotal),
    discountTotal: numberOf(preview.discountTotal),
    total: numberOf(preview.total),
    shippingDiscountTotal: numberOf(preview.shippingDiscountTotal ?? 0),
    taxAmount: numberOf(preview.taxAmount ?? 0),
    ...(grandTotal != null && { grandTotal: numberOf(grandTotal) }),
    ...(isReadable(taxRatePercent) && { taxRatePercent: Math.max(0, numberOf(taxRatePercent)) }),
    ...(Array.isArray(taxLines) && { taxLines: taxLines.flatMap((line) => readTaxLine(line) ?? []) }),
    ...(Array.isArray(lines) && { lines: lines.flatMap((line) => readLine(line) ?? []) }),
  } as DiscountPreview;
}

function readTaxLine(value: unknown): PreviewTaxLine | null {
  const line = asRecord(value);
  if (!line || !(numberOf(line.index) >= 0)) return null;
  return {
    index: numberOf(line.index),
    taxAmount: toFiniteNumber(line.taxAmount),
    grossAmount: toFiniteNumber(line.grossAmount),
    ...(isReadable(line.taxRatePercent) && { taxRatePercent: Math.max(0, numberOf(line.taxRatePercent)) }),
  };
}

function readLine(value: unknown): PreviewLine | null {
  const line = asRecord(value);
  if (!line || !(numberOf(line.variantId) > 0)) return null;
  return {
    index: toFiniteNumber(line.index, -1),
    variantId: numberOf(line.variantId),
    quantity: toFiniteNumber(line.quantity),
    unitPrice: toFiniteNumber(line.unitPrice),
    subtotal: toFiniteNumber(line.subtotal),
    appliedPriceId: idOrNull(line.appliedPriceId),
    customerGroupId: idOrNull(line.customerGroupId),
  };
}

function idOrNull(value: unknown): number | null {
  const id = toFiniteNumber(value);
  return Number.isInteger(id) && id > 0 ? id : null;
}
