import { useQuery } from "@tanstack/react-query";
import { z } from "zod";
import { api } from "@/core/http/api";
import { failIfRefused } from "@/core/http/read-payload";
import { useBusinessStore } from "@/core/session/business-store";
import { recordKeys } from "../record-keys";
import { useRecordChange } from "../use-record-change";
import { parseApiError } from "./api-error";

const BranchBaseSchema = z.object({
  id: z.int(),
  name: z.string(),
  address: z.string().nullable(),
  businessId: z.string(),
  parentId: z.int().nullable(),
  /** How the branch keeps stock by storage location. */
  storageLocationMode: z.enum(["OFF", "ADDRESS", "QUANTITY"]).optional(),
});

const PointOfSaleSchema = z.object({
  id: z.int(),
  name: z.string(),
  branchId: z.int(),
  type: z.enum(["WEBSITE", "IN_PERSON"]),
  active: z.boolean(),
  businessId: z.string(),
});

const BranchSchema = BranchBaseSchema.extend({
  parent: BranchBaseSchema.nullable(),
  children: z.array(BranchBaseSchema),
  pointOfSales: z.array(PointOfSaleSchema),
});

export type BranchBase = z.infer<typeof BranchBaseSchema>;
export type StorageLocationMode = NonNullable<BranchBase["storageLocationMode"]>;
export type PointOfSale = z.infer<typeof PointOfSaleSchema>;
export type POSType = PointOfSale["type"];
export type Branch = z.infer<typeof BranchSchema>;

export type BranchInput = { name: string; address?: string; parentId?: number | null };

export const branchKeys = recordKeys("branches");

export function useBranches() {
  const businessId = useBusinessStore((state) => state.currentBusinessId);
  return useQuery({
    queryKey: branchKeys.list({ businessId }),
    queryFn: ({ signal }) =>
      readBranches(
        api.v0.branches.get({ fetch: { signal } }),
        z.array(BranchSchema),
        "اطلاعات شعبه‌های دریافتی معتبر نیست",
      ),
    enabled: businessId !== null,
  });
}

export function useBranch(id: number | null | undefined) {
  return useQuery({
    queryKey: branchKeys.detail(id),
    queryFn: ({ signal }) =>
      readBranches(
        api.v0.branches({ id: Number(id) }).get({ fetch: { signal } }),
        BranchSchema,
        "اطلاعات شعبه دریافتی معتبر نیست",
      ),
    enabled: Boolean(id),
    // Edit forms begin from the latest copy.
    refetchOnMount: "always",
  });
}

export function useCreateBranch() {
  return useRecordChange<BranchInput>({
    send: (input) => api.v0.branches.post(input),
    parseApiError,
    changedKeys: () => [branchKeys.lists()],
    doneText: "شعبه با موفقیت ایجاد شد",
  });
}

export function useUpdateBranch() {
  return useRecordChange<Partial<BranchInput> & { id: number }>({
    send: ({ id, ...input }) => api.v0.branches({ id }).patch(input),
    parseApiError,
    changedKeys: ({ id }) => [branchKeys.lists(), branchKeys.detail(id)],
    doneText: "شعبه با موفقیت ویرایش شد",
  });
}

export function useDeleteBranch() {
  return useRecordChange<number>({
    send: (id) => api.v0.branches({ id }).delete(),
    parseApiError,
    changedKeys: () => [branchKeys.lists()],
    doneText: "شعبه با موفقیت حذف شد",
  });
}

/** A sale is booked on a branch: one record that is not whole fails the reply. */
async function readBranches<T>(
  request: ReturnType<typeof api.v0.get>,
  schema: z.ZodType<T>,
  invalidText: string,
): Promise<T> {
  const result = await request;
  const reply = failIfRefused(result, parseApiError(result.error));
  const { data, success } = schema.safeParse(reply?.payload);
  if (!success) throw new Error(invalidText);
  return data;
}
