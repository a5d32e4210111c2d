/*
 * Reads and changes branches over HTTP and names the cache entries that each change affects.
 * Replies with branches are parsed by the schemas before a screen gets them, and the exported
 * types are inferred from those schemas, so the two cannot drift apart. Each writing hook gives
 * `useRecordChange` a request, the affected keys and a success message. Creating goes through
 * `MadeOnce`, and updating through `mergeIntoLatest`.
 */
import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { z } from "zod";
import { GENERIC_ERROR_MESSAGE } from "@/core/errors";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { anything } from "@/core/http/shape";
import { useBusinessId } from "@/core/session/business-store";
import { MadeOnce, withEmptied } from "../made-once";
import { mergeIntoLatest } from "../merge-edits";
import { recordKeys } from "../record-keys";
import { useRecordChange } from "../use-record-change";

const BranchBaseSchema = z.object({
  id: z.int(),
  name: z.string(),
  address: z.string().nullable(),
  businessId: z.string(),
  parentId: z.int().nullable(),
  /** How the branch tracks stock by storage location: "OFF", "ADDRESS", "QUANTITY", or a mode added later. */
  storageLocationMode: z.string().optional(),
});

const PointOfSaleSchema = z.object({
  id: z.int(),
  name: z.string(),
  branchId: z.int(),
  /** "WEBSITE", "IN_PERSON", or a type that the service adds later. */
  type: z.string(),
  active: z.boolean(),
  businessId: z.string(),
});

/**
 * Parent and children use the base schema, so the nesting ends after one level: a child here has
 * no `children` or `pointOfSales` of its own.
 */
const BranchSchema = BranchBaseSchema.extend({
  parent: BranchBaseSchema.nullable(),
  children: z.array(BranchBaseSchema),
  pointOfSales: z.array(PointOfSaleSchema),
});

export type BranchBase = z.infer<typeof BranchBaseSchema>;
export type PointOfSale = z.infer<typeof PointOfSaleSchema>;
export type Branch = z.infer<typeof BranchSchema>;

export type BranchInput = { name: string; address?: string; parentId?: number | null };

export const branchKeys = recordKeys("branches");

/** Throws if any branch in the reply is incomplete. Without that branch, sales could be booked to the wrong one. */
async function fetchBranches(
  signal?: AbortSignal,
  failed = "اطلاعات شعبه‌های دریافتی معتبر نیست",
): Promise<Branch[]> {
  // The signal lets a query cancel a request that is no longer needed. `useCreateBranch` calls
  // without one.
  const result = await api.v0.branches.get({ fetch: { signal } });
  return readReply(result, failed, z.array(BranchSchema).parse).payload;
}

export function useBranches() {
  // The business is part of the key, so that the lists of two businesses do not share a cache
  // entry. While it is null, the query is disabled.
  const businessId = useBusinessId();
  return useQuery({
    queryKey: branchKeys.list({ businessId }),
    queryFn: ({ signal }) => fetchBranches(signal),
    enabled: businessId !== null,
  });
}

async function fetchBranch(id: number, signal?: AbortSignal): Promise<Branch> {
  const result = await api.v0.branches({ id }).get({ fetch: { signal } });
  return readReply(result, "اطلاعات شعبه دریافتی معتبر نیست", BranchSchema.parse).payload;
}

export function useBranch(id: number | null | undefined) {
  return useQuery({
    queryKey: branchKeys.detail(id),
    // `Number(id)` satisfies the type. For null, undefined or 0 the query is disabled and does not
    // start by itself, so these are not requested as branch 0.
    queryFn: ({ signal }) => fetchBranch(Number(id), signal),
    enabled: Boolean(id),
    // Edit forms begin from the latest copy.
    refetchOnMount: "always",
  });
}

const updateBranch = async (id: number, input: Partial<BranchInput>) =>
  readReply(await api.v0.branches({ id }).patch(input), GENERIC_ERROR_MESSAGE, anything);

export function useCreateBranch() {
  // The initializer makes one `MadeOnce` for as long as the component is mounted. A new one on
  // each render would lose whatever it remembers between attempts.
  const [once] = useState(
    () =>
      new MadeOnce({
        find: async ({ name }: BranchInput) => {
          // Asks the service instead of the query cache, which may be older than a branch that was
          // just created.
          const branches = await fetchBranches(undefined, GENERIC_ERROR_MESSAGE);
          // Names must be exactly equal, including case and spaces. The result may be empty or
          // hold several branches.
          return branches.filter((one) => one.name === name);
        },
        send: async (input) => readReply(await api.v0.branches.post(input), GENERIC_ERROR_MESSAGE, anything),
        change: ({ id }, input, sent) => updateBranch(id, withEmptied(input, sent)),
      }),
  );
  return useRecordChange({
    send: (input: BranchInput) => once.make(input),
    changedKeys: () => [branchKeys.lists()],
    doneText: "شعبه با موفقیت ایجاد شد",
  });
}

/** `filled` is the branch that the form was initially filled with. */
export function useUpdateBranch() {
  return useRecordChange({
    // `filled` is separated from the typed values, so it is not sent with them. The merge gets
    // both, and a way to fetch the branch anew; what it returns is the body of the request.
    send: async ({ filled, ...typed }: BranchInput & { filled: Branch }) =>
      updateBranch(filled.id, await mergeIntoLatest(typed, filled, () => fetchBranch(filled.id))),
    // `useBranch` caches the branch under its own key, so refreshing the lists alone would leave
    // that copy outdated.
    changedKeys: ({ filled }) => [branchKeys.lists(), branchKeys.detail(filled.id)],
    doneText: "شعبه با موفقیت ویرایش شد",
  });
}

export function useDeleteBranch() {
  return useRecordChange({
    send: async (id: number) =>
      readReply(await api.v0.branches({ id }).delete(), GENERIC_ERROR_MESSAGE, anything),
    changedKeys: () => [branchKeys.lists()],
    doneText: "شعبه با موفقیت حذف شد",
  });
}
