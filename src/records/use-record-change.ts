import { type QueryKey, useMutation, useQueryClient } from "@tanstack/react-query";
import type { Reply } from "@/core/http/reply";
import { refreshed } from "@/core/refreshed";
import { showFailure, Toast } from "@/ui/toast";

type RecordChange<Input, Payload> = {
  send: (input: Input) => Promise<Reply<Payload>>;
  /** Returns the cache keys of the data to refetch after the change. */
  changedKeys: (input: Input) => QueryKey[];
  /** Reloads copies that are stored outside the query cache. */
  refreshCopies?: () => Promise<void>;
  /** The success message if the server sends none. Without `doneText`, there is no success toast at all. */
  doneText?: string;
};

/** Returns a mutation that changes a record and then waits for stale data to be refetched. A failure shows a toast. */
export function useRecordChange<Input, Payload = unknown>(change: RecordChange<Input, Payload>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: change.send,
    onSuccess: async ({ message }, input) => {
      const keys = change.changedKeys(input);
      await refreshed(keys.map((queryKey) => client.invalidateQueries({ queryKey, refetchType: "all" })));
      if (change.refreshCopies) await refreshed([change.refreshCopies()]);
      if (change.doneText) Toast.show({ type: "success", text1: "موفق", text2: message || change.doneText });
    },
    onError: showFailure,
  });
}
