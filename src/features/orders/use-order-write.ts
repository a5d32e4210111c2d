import { type QueryKey, useMutation, useQueryClient } from "@tanstack/react-query";
import { getUserFacingErrorMessage } from "@/core/errors";
import { isRefused, type Reply } from "@/core/http/reply";
import { Toast } from "@/ui/toast";
import { refetchOrderQueries, refreshKeys, refreshOrdersQuietly } from "./refresh";

type OrderWrite<Input, Payload> = {
  send: (input: Input) => Promise<Reply<Payload>>;
  /** The order that the change makes old. */
  orderId?: (input: Input) => number | undefined;
  /** What else it makes old, in place of the lists of orders. */
  changedKeys?: (input: Input) => readonly QueryKey[];
  /** Left out where the screen itself says that it is done. */
  doneText?: string | ((input: Input) => string);
  failedTitle?: string;
  /** For errors that come without a message, since the caller has words of its own for some of them. */
  failedText?: string;
  /** Failures that the caller answers with a step of its own. */
  isSilent?: (error: Error) => boolean;
};

/** A change of orders and their money. Whoever waits for it sees fresh data, then the toast, then the result. */
export function useOrderWrite<Input, Payload = unknown>(write: OrderWrite<Input, Payload>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: write.send,
    onSuccess: async ({ message }, input) => {
      const keys = write.changedKeys?.(input);
      await (keys ? refreshKeys(client, keys) : refetchOrderQueries(client, write.orderId?.(input)));
      const doneText = typeof write.doneText === "function" ? write.doneText(input) : write.doneText;
      if (doneText) Toast.show({ type: "success", text1: "موفق", text2: message || doneText });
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
