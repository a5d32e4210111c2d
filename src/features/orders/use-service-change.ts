import { type QueryKey, useMutation, useQueryClient } from "@tanstack/react-query";
import { getUserFacingErrorMessage } from "@/core/errors";
import { refreshed } from "@/core/refreshed";
import { Toast } from "@/ui/toast";
import type { ServiceReply } from "./service-reply";

type ServiceChange<Input> = {
  send: (input: Input) => Promise<ServiceReply>;
  changedKeys: (input: Input) => readonly QueryKey[];
  doneText: string;
  /** The caller shows the failure in place. */
  isSilentOnFailure?: boolean;
};

/** A change of deposits or instalments. Whoever waits for it sees fresh data, then the toast. */
export function useServiceChange<Input>(change: ServiceChange<Input>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: change.send,
    onSuccess: async ({ message }, input) => {
      await refreshed(change.changedKeys(input).map((queryKey) => client.invalidateQueries({ queryKey })));
      Toast.show({ type: "success", text1: "موفق", text2: message ?? change.doneText });
    },
    onError: (error) => {
      if (change.isSilentOnFailure) return;
      Toast.show({ type: "error", text1: "خطا", text2: getUserFacingErrorMessage(error) });
    },
  });
}
