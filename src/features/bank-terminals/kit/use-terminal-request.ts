import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useMemo, useRef, useState } from "react";
import type { z } from "zod";
import { useBusinessId } from "@/core/session/business-store";
import { createTerminalRequest } from "../request";

export function useTerminalRequest() {
  const businessId = useBusinessId();
  const request = useMemo(() => createTerminalRequest(businessId ?? ""), [businessId]);
  return { businessId, request };
}

/** Query options for payments. Their data is always stale, because this or another phone may have changed it. */
export const ANEW = { staleTime: 0 };

export function useTerminalQuery<Schema extends z.ZodType>(
  path: string,
  schema: Schema,
  enabled = true,
  options: { staleTime?: number } = {},
) {
  const { businessId, request } = useTerminalRequest();
  return useQuery({
    queryKey: ["bank-terminals", businessId, path],
    queryFn: () => request(path, schema),
    retry: false,
    enabled: enabled && businessId !== null,
    ...options,
  });
}

/**
 * Returns `run`, which runs one task at a time: while a task is running, `run` ignores new ones and returns the promise
 * of the running task. Errors are not thrown, but returned as `error`. `busy` stays true until the terminal and order
 * queries have been refetched.
 */
export function useTerminalAction() {
  const client = useQueryClient();
  const running = useRef<Promise<void>>(undefined);
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<unknown>(null);

  const perform = async (task: () => Promise<unknown>): Promise<void> => {
    setBusy(true);
    setError(null);
    try {
      await task();
    } catch (failure) {
      setError(failure);
    }
    await Promise.allSettled(
      ["bank-terminals", "orders"].map((key) => client.refetchQueries({ queryKey: [key] })),
    );
    running.current = undefined;
    setBusy(false);
  };
  const run = (task: () => Promise<unknown>) => {
    running.current ??= perform(task);
    return running.current;
  };

  return { busy, error, run, running };
}
