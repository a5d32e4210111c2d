import { type QueryKey, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { asRecord, getUserFacingErrorMessage } from "@/core/errors";
import { api } from "@/core/http/api";
import { parseApiError } from "@/core/http/dashboard-payload";
import { attentionKeys } from "@/core/http/query-keys";
import { refreshed } from "@/core/refreshed";
import { lowStockKeys } from "@/features/inventory/query-keys";
import { productKeys } from "@/records/products/api";
import { Toast } from "@/ui/toast";
import { branchStockKeys } from "./branch-stock";
import { replyOf } from "./save-steps";

export type InventoryLimitRow = {
  variantId: number;
  minStock: number | null;
  maxStock: number | null;
  isDefaultVariant: boolean;
};

export const inventoryLimitKeys = {
  all: ["inventory", "limits"] as const,
  row: (productId?: number, branchId?: number, variantId?: number) =>
    ["inventory", "limits", productId ?? 0, branchId ?? 0, variantId ?? 0] as const,
};

/** From the reply about the stock of a product in one branch, or from its payload. */
export function readInventoryLimitRows(reply: unknown): InventoryLimitRow[] {
  const body = asRecord(reply);
  const rows = (body && "payload" in body ? asRecord(body.payload) : body)?.inventories;
  return (Array.isArray(rows) ? rows.map(asRecord) : []).flatMap((row) =>
    typeof row?.variantId === "number"
      ? [
          {
            variantId: row.variantId,
            minStock: numberOrNull(row.minStock),
            maxStock: numberOrNull(row.maxStock),
            isDefaultVariant: asRecord(row.variant)?.isDefault === true,
          },
        ]
      : [],
  );
}

const numberOrNull = (value: unknown) => (typeof value === "number" && Number.isFinite(value) ? value : null);

/** The minimum of a variant, or of the product as a whole; nothing for a variant that the reply does not name. */
export function pickMinStock(
  rows: readonly InventoryLimitRow[],
  variantId?: number,
): number | null | undefined {
  if (variantId !== undefined) return rows.find((row) => row.variantId === variantId)?.minStock;
  return (rows.find((row) => row.isDefaultVariant) ?? rows[0])?.minStock ?? null;
}

type Target = { productId?: number; branchId?: number; variantId?: number; enabled?: boolean };

export function useInventoryMinStock({ productId, branchId, variantId, enabled = true }: Target) {
  return useQuery({
    queryKey: inventoryLimitKeys.row(productId, branchId, variantId),
    queryFn: async ({ signal }) => {
      const path = api.v0.inventory.product({ productId: productId ?? 0 });
      const reply = await replyOf(path.get({ query: { branchId }, fetch: { signal } }));
      return pickMinStock(readInventoryLimitRows(reply), variantId) ?? null;
    },
    enabled: enabled && productId !== undefined && Number(branchId) > 0,
    staleTime: 60_000,
  });
}

/** A null clears the limit. */
export type InventoryLimitsInput = {
  variantId?: number;
  productId?: number;
  branchId: number;
  minStock?: number | null;
  maxStock?: number | null;
};

const SAVE_FAILED = "ثبت حداقل موجودی انجام نشد";

export function useSetInventoryLimits() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (input: InventoryLimitsInput) => {
      const { data, error } = await api.v0.inventory.limits.post(input);
      if (error) throw new Error(parseApiError(error, SAVE_FAILED));
      const reply = asRecord(data);
      if (!reply || reply.success === false) {
        throw new Error(typeof reply?.message === "string" && reply.message ? reply.message : SAVE_FAILED);
      }
      return reply;
    },
    onSuccess: (_, { productId }) => {
      const changed: QueryKey[] = [
        inventoryLimitKeys.all,
        branchStockKeys.all,
        ["variant-inventory"],
        lowStockKeys.all,
        attentionKeys.attention(),
      ];
      if (productId !== undefined) changed.push(productKeys.detail(productId));
      return refreshed(changed.map((queryKey) => client.refetchQueries({ queryKey })));
    },
    onError: (error) => {
      Toast.show({ type: "error", text1: "خطا", text2: getUserFacingErrorMessage(error) });
    },
  });
}
