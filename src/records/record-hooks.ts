import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { GENERIC_ERROR_MESSAGE } from "@/core/errors";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { amount, anything, listOrEmpty, orNull, type Read, record } from "@/core/http/shape";
import { useProductDataStore } from "@/core/product-data-store";
import { MadeOnce, withEmptied } from "./made-once";
import { mergeIntoLatest } from "./merge-edits";
import { recordKeys } from "./record-keys";
import { useRecordChange } from "./use-record-change";

type RecordKind<Row, Input> = {
  path: "categories" | "units" | "currencies";
  read: Read<Row>;
  /** Reads a record that is fetched by id instead of in a list; `read` by default. */
  readOne?: Read<Row>;
  /** Whether an earlier attempt with this input may have created the record. */
  isLike: (row: Row, input: Input) => boolean;
  done: { create: string; update: string; delete: string };
};

const readMade = orNull(record<{ id: number }>({ id: amount }));

/**
 * Creates the query and mutation hooks for one kind of record that products refer to. Every change also reloads the
 * copies in `useProductDataStore`, which product screens use.
 */
export function recordHooks<Row extends { id: number }, Input extends object>({
  path,
  read,
  readOne = read,
  isLike,
  done,
}: RecordKind<Row, Input>) {
  const keys = recordKeys(path);
  const requests = api.v0[path];
  const refreshCopies = () => useProductDataStore.getState().refreshData();
  const fetchList = async (signal?: AbortSignal) =>
    readReply(await requests.get({ fetch: { signal } }), GENERIC_ERROR_MESSAGE, listOrEmpty(read)).payload;
  const fetchOne = async (id: number, signal?: AbortSignal) =>
    readReply(await requests({ id }).get({ fetch: { signal } }), GENERIC_ERROR_MESSAGE, readOne).payload;
  const update = async (id: number, input: object) =>
    readReply(await requests({ id }).patch(input), GENERIC_ERROR_MESSAGE, anything);

  return {
    keys,

    useList: () => useQuery({ queryKey: keys.lists(), queryFn: ({ signal }) => fetchList(signal) }),

    /** Sends no request without an id. */
    useOne: (id: number | null | undefined) =>
      useQuery({
        queryKey: keys.detail(id),
        queryFn: ({ signal }) => fetchOne(Number(id), signal),
        enabled: Boolean(id),
        // Edit forms begin from the latest copy.
        refetchOnMount: "always",
      }),

    /** `doneText` replaces the service's success message; `failedText` is used if the service gives no reason. */
    useCreate: (doneText?: string, failedText = GENERIC_ERROR_MESSAGE) => {
      const [once] = useState(
        () =>
          new MadeOnce({
            find: async (input: Input) => (await fetchList()).filter((row) => isLike(row, input)),
            send: async (input) => readReply(await requests.post(input), failedText, readMade),
            change: async (made, input, sent) => ({
              ...(await update(made.id, withEmptied(input, sent))),
              payload: made,
            }),
          }),
      );
      return useRecordChange({
        send: async (input: Input) => {
          const reply = await once.make(input);
          return { ...reply, message: doneText ?? reply.message };
        },
        refreshCopies,
        changedKeys: () => [keys.lists()],
        doneText: done.create,
      });
    },

    /** `filled` is the record that the form was initially filled with. */
    useUpdate: () =>
      useRecordChange({
        send: async ({ filled, ...typed }: Input & { filled: Row }) =>
          update(filled.id, await mergeIntoLatest(typed, filled, () => fetchOne(filled.id))),
        refreshCopies,
        changedKeys: ({ filled }) => [keys.lists(), keys.detail(filled.id)],
        doneText: done.update,
      }),

    useDelete: () =>
      useRecordChange({
        send: async (id: number) =>
          readReply(await requests({ id }).delete(), GENERIC_ERROR_MESSAGE, anything),
        refreshCopies,
        changedKeys: () => [keys.lists()],
        doneText: done.delete,
      }),
  };
}
