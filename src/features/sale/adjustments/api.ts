import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { type ApiResult, api } from "@/core/http/api";
import { readPayload } from "@/core/http/read-payload";
import { refreshed } from "@/core/refreshed";
import { useBusinessStore } from "@/core/session/business-store";
import type { InvoiceAdjustmentDirection, InvoiceAdjustmentMode } from "@/domain/orders/invoice-adjustments";

export type SaleAdjustmentType = {
  id: string;
  name: string;
  /** Of a type that began as one of the ready-made ones. */
  code?: string | null;
  direction: InvoiceAdjustmentDirection;
  directionLabel: string;
  mode: InvoiceAdjustmentMode;
  defaultValue: number | null;
  isActive: boolean;
};

export const saleAdjustmentTypeKeys = {
  all: ["invoice-adjustment-types", "SALE"] as const,
  list: (businessId: string | null) => [...saleAdjustmentTypeKeys.all, businessId] as const,
};

export const TYPES_FAILED = "خطا در دریافت اضافات و کسورات";
const FRESH_MS = 60_000;
const request = api.v0.accounting["invoice-adjustment-types"];

/** Inactive types come too: what the shop has switched off must not be suggested again. */
export function useSaleAdjustmentTypes({ enabled = true } = {}) {
  const businessId = useBusinessStore((state) => state.currentBusinessId);
  return useQuery({
    queryKey: saleAdjustmentTypeKeys.list(businessId),
    queryFn: async () => {
      const result = await request.get({ query: { side: "SALE", includeInactive: "true" } });
      return (readPayload(result, TYPES_FAILED) as { types: SaleAdjustmentType[] }).types;
    },
    enabled: enabled && businessId !== null,
    staleTime: FRESH_MS,
  });
}

function useNewType<Input>(send: (input: Input) => Promise<ApiResult<unknown>>, failedText: string) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (input: Input) =>
      (readPayload(await send(input), failedText) as { type: SaleAdjustmentType }).type,
    onSuccess: () => refreshed([client.invalidateQueries({ queryKey: saleAdjustmentTypeKeys.all })]),
  });
}

/** The business's own type for a ready-made one; it is made at its first use. */
export function useEnsureStandardSaleAdjustmentType() {
  return useNewType<string>(
    (key) => request.standard.post({ side: "SALE", key }),
    "افزودن این ردیف ممکن نشد",
  );
}

export function useCreateSaleAdjustmentType() {
  return useNewType<Pick<SaleAdjustmentType, "name" | "direction" | "mode">>(
    (type) => request.post({ ...type, side: "SALE" }),
    "تعریف نوع اضافه/کسر ناموفق بود",
  );
}
