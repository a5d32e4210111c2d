import { type QueryKey, useMutation, useQueryClient } from "@tanstack/react-query";
import { asRecord, getUserFacingErrorMessage } from "@/core/errors";
import type { ApiResult } from "@/core/http/api";
import { failIfRefused } from "@/core/http/read-payload";
import { refreshed } from "@/core/refreshed";
import { Toast } from "@/ui/toast";

type RecordChange<Input> = {
  send: (input: Input) => Promise<ApiResult<unknown>>;
  parseApiError: (failure: unknown) => string;
  /** What the change made old. */
  changedKeys: (input: Input) => QueryKey[];
  /** Copies outside the cache. */
  refreshCopies?: () => Promise<void>;
  /** What the user reads when the server sends no words of its own; without it a success is silent. */
  doneText?: string;
};

/**
 * A change of a catalogue record. Whoever waits for it sees fresh lists; a refusal, also one under status 200,
 * refreshes nothing and is said as one.
 */
export function useRecordChange<Input>(change: RecordChange<Input>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (input: Input): Promise<unknown> => {
      const result = await change.send(input);
      return failIfRefused(result, change.parseApiError(result.error));
    },
    onSuccess: async (reply, input) => {
      const keys = change.changedKeys(input);
      await refreshed(keys.map((queryKey) => client.invalidateQueries({ queryKey, refetchType: "all" })));
      if (change.refreshCopies) await refreshed([change.refreshCopies()]);
      if (change.doneText)
        Toast.show({ type: "success", text1: "موفق", text2: doneText(reply, change.doneText) });
    },
    onError: (error) => {
      Toast.show({ type: "error", text1: "خطا", text2: getUserFacingErrorMessage(error) });
    },
  });
}

function doneText(reply: unknown, fallback: string): string {
  const message = asRecord(reply)?.message;
  return message === undefined || message === null ? fallback : String(message);
}
