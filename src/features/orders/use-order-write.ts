import { type QueryKey, useMutation, useQueryClient } from "@tanstack/react-query";
import { getUserFacingErrorMessage } from "@/core/errors";
import { isRefused, type Reply } from "@/core/http/reply";
import { Toast } from "@/ui/toast";
import { refetchOrderQueries, refreshKeys, refreshOrdersQuietly } from "./refresh";

type OrderWrite<Input, Payload> = {
  send: (input: Input) => Promise<Reply<Payload>>;
  /** The id of the changed order, which is then refetched. */
  orderId?: (input: Input) => number | undefined;
  /** The queries to refresh after the change, instead of the order lists and the order of `orderId`. */
  changedKeys?: (input: Input) => readonly QueryKey[];
  /** Omit this if the screen itself confirms the success. */
  doneText?: string | ((input: Input) => string);
  failedTitle?: string;
  /**
   * Shown if the error has no message. Some requests leave the message empty, because their caller has its own texts
   * for certain errors.
   */
  failedText?: string;
  /** Errors that the caller handles itself: no toast is shown for them. */
  isSilent?: (error: Error) => boolean;
};

/**
 * A mutation of orders or their money. After a success, it refetches the data, then shows a toast with the service's
 * message or, if there is none, `doneText`, and only then resolves. Without `doneText`, it shows no toast and resolves
 * without waiting for the data. After a failure, it shows a toast, unless the caller handles the error itself
 * (`isSilent`).
 */
export function useOrderWrite<Input, Payload = unknown>(write: OrderWrite<Input, Payload>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: write.send,
    onSuccess: async ({ message }, input) => {
      const keys = write.changedKeys?.(input);
      const refetch = keys ? refreshKeys(client, keys) : refetchOrderQueries(client, write.orderId?.(input));
      const doneText = typeof write.doneText === "function" ? write.doneText(input) : write.doneText;
      if (!doneText) return;
      await refetch;
      Toast.show({ type: "success", text1: "موفق", text2: message || doneText });
    },
    onError: (error) => {
      if (isRefused(error)) refreshOrdersQuietly();
      if (write.isSilent?.(error)) return;
      Toast.show({
        type: "error",
        text1: write.failedTitle ?? "خطا",
        text2: getUserFacingErrorMessage(error, write.failedText),
      });
    },
  });
}
