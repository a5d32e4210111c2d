import { type QueryClient, useMutation, useQueryClient } from "@tanstack/react-query";
import { asRecord, getUserFacingErrorMessage } from "@/core/errors";
import type { ApiResult } from "@/core/http/api";
import { Toast } from "@/ui/toast";
import { failedServiceResponse, OrderCreateError, parseApiError } from "./order-errors";
import { refetchOrderQueries } from "./refresh";

type OrderWrite<Input, Result> = {
  send: (input: Input, client: QueryClient) => Promise<Result>;
  /** The order that the change made old. */
  orderId?: (input: Input) => number | undefined;
  refresh?: (client: QueryClient) => Promise<void>;
  doneText: string | ((input: Input) => string);
  failedTitle?: string;
  /** Failures that the caller answers with a step of its own. */
  isSilent?: (error: Error) => boolean;
  onFailure?: (client: QueryClient, input: Input) => void;
};

/** A change of an order. Whoever waits for it sees fresh data, then the toast, then the result. */
export function useOrderWrite<Input, Result = unknown>(write: OrderWrite<Input, Result>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (input: Input) => write.send(input, client),
    onSuccess: async (result, input) => {
      await (write.refresh?.(client) ?? refetchOrderQueries(client, write.orderId?.(input)));
      const doneText = typeof write.doneText === "string" ? write.doneText : write.doneText(input);
      const message = asRecord(result)?.message;
      Toast.show({ type: "success", text1: "موفق", text2: message == null ? doneText : String(message) });
    },
    onError: (error, input) => {
      write.onFailure?.(client, input);
      if (write.isSilent?.(error)) return;
      // A toast drops a text that is not Persian, and would be left with its title.
      const text2 = getUserFacingErrorMessage(parseApiError(error));
      Toast.show({ type: "error", text1: write.failedTitle ?? "خطا", text2 });
    },
  });
}

/** The reply's body. A refusal is an error, whatever its status; only one under a good status has a code. */
export async function accepted(
  request: Promise<ApiResult<unknown>>,
  asError: (failure: unknown) => Error = (failure) => new Error(parseApiError(failure)),
): Promise<unknown> {
  const { data, error } = await request;
  if (error) throw asError(error);
  // Text is the page of some gateway: whatever it says, the service has not confirmed the change.
  const refusal = failedServiceResponse(typeof data === "string" && data ? { success: false } : data);
  if (refusal) throw new OrderCreateError(refusal.message, refusal.code);
  return data;
}
