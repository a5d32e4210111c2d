/*
 * Reads and creates the adjustment types of the sale side. One query holds the list for each
 * business, and both creating hooks go through `useNewType`, which invalidates those lists after a
 * success. Replies pass through `readReply` with a reader for their shape and a fallback message.
 */
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { amount, list, orNull, record, text } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { useBusinessId } from "@/core/session/business-store";
import type { InvoiceAdjustmentDirection, InvoiceAdjustmentMode } from "@/domain/orders/invoice-adjustments";
import { MadeOnce } from "@/records/made-once";

export type SaleAdjustmentType = {
  id: string;
  name: string;
  /** Code of the ready-made type that this one was created from; null or missing if the shop defined it itself. */
  code?: string | null;
  direction: InvoiceAdjustmentDirection;
  directionLabel: string;
  mode: InvoiceAdjustmentMode;
  /**
   * Null means that no value is preset, which the picker displays differently from 0.
   */
  defaultValue: number | null;
  isActive: boolean;
};

export const saleAdjustmentTypeKeys = {
  all: ["invoice-adjustment-types", "SALE"] as const,
  // Begins with `all`, so invalidating `all` matches the lists of every business by prefix.
  list: (businessId: string | null) => [...saleAdjustmentTypeKeys.all, businessId] as const,
};

export const TYPES_FAILED = "خطا در دریافت اضافات و کسورات";
/**
 * For one minute a newly mounted picker uses the cached list without fetching again, unless it was
 * invalidated.
 */
const FRESH_MS = 60_000;
const request = api.v0.accounting["invoice-adjustment-types"];

const readType = record<SaleAdjustmentType>({ id: text, defaultValue: orNull(amount) });
const readTypes = record({ types: list(readType) });
const readNewType = record({ type: readType });

/** Also fetches inactive types, so that a ready-made type that the shop has deactivated is not suggested again. */
async function fetchTypes(): Promise<SaleAdjustmentType[]> {
  const result = await request.get({ query: { side: "SALE", includeInactive: "true" } });
  return readReply(result, TYPES_FAILED, readTypes).payload.types;
}

export function useSaleAdjustmentTypes({ enabled = true } = {}) {
  const businessId = useBusinessId();
  return useQuery({
    queryKey: saleAdjustmentTypeKeys.list(businessId),
    queryFn: fetchTypes,
    enabled: enabled && businessId !== null,
    staleTime: FRESH_MS,
  });
}

/**
 * Returning the promise from `onSuccess` makes the mutation wait for it. `mutateAsync` and the
 * callbacks given to `mutate` therefore continue only after the refresh step.
 */
function useNewType<Input>(send: (input: Input) => Promise<SaleAdjustmentType>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: send,
    onSuccess: () => refreshed([client.invalidateQueries({ queryKey: saleAdjustmentTypeKeys.all })]),
  });
}

/** The mutation that gets the business's own copy of a ready-made type. The service creates this copy on first use. */
export function useEnsureStandardSaleAdjustmentType() {
  return useNewType(async (key: string) => {
    const result = await request.standard.post({ side: "SALE", key });
    return readReply(result, "افزودن این ردیف ممکن نشد", readNewType).payload.type;
  });
}

type NewType = Pick<SaleAdjustmentType, "name" | "direction" | "mode">;

export function useCreateSaleAdjustmentType() {
  // The lazy initializer keeps one `MadeOnce` for as long as the component is mounted. Creating it
  // on every render would discard any state it holds between attempts.
  const [once] = useState(
    () =>
      new MadeOnce({
        // Asks the service rather than the cache, and compares all three fields exactly: a type
        // with the same name saved as FIXED does not count when PERCENT is requested. Inactive
        // types are searched too.
        find: async ({ name, direction, mode }: NewType) =>
          (await fetchTypes()).filter(
            (type) => type.name === name && type.direction === direction && type.mode === mode,
          ),
        send: async (type) => {
          // `side` comes after the spread, so the request is for the sale side whatever `type`
          // contains.
          const result = await request.post({ ...type, side: "SALE" });
          return readReply(result, "تعریف نوع اضافه/کسر ناموفق بود", readNewType).payload.type;
        },
        change: async (type) => type,
      }),
  );
  return useNewType((type: NewType) => once.make(type));
}
