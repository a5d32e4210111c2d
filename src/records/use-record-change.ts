import { type QueryKey, useMutation, useQueryClient } from "@tanstack/react-query";
import type { Reply } from "@/core/http/reply";
import { refreshed } from "@/core/refreshed";
import { showFailure, Toast } from "@/ui/toast";

type RecordChange<Input, Payload> = {
  send: (input: Input) => Promise<Reply<Payload>>;
  /** What the change made old. */
  changedKeys: (input: Input) => QueryKey[];
  /** Copies outside the cache. */
  refreshCopies?: () => Promise<void>;
  /** What the user reads when the server sends no words of its own; without it a success is silent. */
  doneText?: string;
};

/** A change of a catalogue record. Whoever waits for it sees fresh lists; a refusal refreshes nothing and is told. */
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
