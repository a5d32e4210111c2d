import { useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { failIfRefused } from "@/core/http/read-payload";
import { useProductDataStore } from "@/core/product-data-store";
import { parseApiError } from "./api-error";
import { recordKeys } from "./record-keys";
import { useRecordChange } from "./use-record-change";

type RecordKind<Row> = {
  path: "categories" | "units" | "currencies";
  readList: (reply: unknown) => Row[];
  readOne: (reply: unknown) => Row;
  done: { create: string; update: string; delete: string };
};

/**
 * The requests of a kind of records that products refer to. After every change the copies that product screens
 * keep at hand are loaded again too.
 */
export function recordHooks<Row, Input extends object>({ path, readList, readOne, done }: RecordKind<Row>) {
  const keys = recordKeys(path);
  const requests = api.v0[path];
  const common = { parseApiError, refreshCopies: () => useProductDataStore.getState().refreshData() };

  return {
    keys,

    useList: () =>
      useQuery({
        queryKey: keys.lists(),
        queryFn: async ({ signal }) => {
          const result = await requests.get({ fetch: { signal } });
          return readList(failIfRefused(result, parseApiError(result.error)));
        },
      }),

    /** Without a valid id nothing is asked. */
    useOne: (id: number | null | undefined) =>
      useQuery({
        queryKey: keys.detail(id),
        queryFn: async ({ signal }) => {
          const result = await requests({ id: Number(id) }).get({ fetch: { signal } });
          return readOne(failIfRefused(result, parseApiError(result.error)));
        },
        enabled: Boolean(id),
        // Edit forms begin from the latest copy.
        refetchOnMount: "always",
      }),

    useCreate: () =>
      useRecordChange<Input>({
        ...common,
        send: (input) => requests.post(input),
        changedKeys: () => [keys.lists()],
        doneText: done.create,
      }),

    useUpdate: () =>
      useRecordChange<Input & { id: number }>({
        ...common,
        send: ({ id, ...input }) => requests({ id }).patch(input),
        changedKeys: ({ id }) => [keys.lists(), keys.detail(id)],
        doneText: done.update,
      }),

    useDelete: () =>
      useRecordChange<number>({
        ...common,
        send: (id) => requests({ id }).delete(),
        changedKeys: () => [keys.lists()],
        doneText: done.delete,
      }),
  };
}

/** The payload where there is one; some replies are the record itself. */
export function payloadOrReply(reply: unknown): unknown {
  const payload = (reply as { payload?: unknown } | null | undefined)?.payload;
  return payload || reply;
}

export function listOrEmpty<Row>(reply: unknown): Row[] {
  const list = payloadOrReply(reply);
  return Array.isArray(list) ? (list as Row[]) : [];
}
