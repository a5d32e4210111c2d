import type { z } from "zod";
import { authorizedFetch } from "@/core/http/authorized-fetch";
import { failureOf } from "@/core/http/reply";
import { API_URL } from "@/core/http/server-address";
import { useBusinessStore } from "@/core/session/business-store";
import { terminalEnvelopeSchema } from "@/domain/terminals/records";
import { assertTerminalOperationActive, waitForTerminalOperation } from "./operation-signal";
import { setServiceTime } from "./service-time";

export type TerminalRequest = <Schema extends z.ZodType>(
  path: string,
  schema: Schema,
  body?: unknown,
  method?: string,
  options?: { signal?: AbortSignal },
) => Promise<z.output<Schema>>;

/**
 * Throws unless the path is that of a card terminal endpoint. In a browser, ids may come from a link that anyone can
 * write, and a "." or ".." segment would send the request to another kind of endpoint.
 */
function assertTerminalPath(path: string) {
  const isTerminalPath = /^\/(bank-terminals|terminal-)[A-Za-z0-9_/?=&.:-]*$/.test(path);
  const segments = path.split("?")[0].split("/");
  if (!isTerminalPath || segments.includes(".") || segments.includes("..")) {
    throw new Error("BANK_TERMINAL_INVALID_API_PATH");
  }
}

/**
 * Creates the function that sends all requests about card terminals. If the service reports an error, the function
 * throws an error whose `cause` is an `ApiError`. All other errors, such as for a reply that does not match the schema,
 * have no such cause.
 */
export function createTerminalRequest(
  businessId: string,
  extraHeaders?: () => Promise<Record<string, string>>,
): TerminalRequest {
  const assertBusiness = () => {
    if (useBusinessStore.getState().currentBusinessId !== businessId) {
      throw new Error("BANK_TERMINAL_BUSINESS_CHANGED");
    }
  };

  return async (path, schema, body, method = body === undefined ? "GET" : "POST", { signal } = {}) => {
    assertTerminalOperationActive(signal);
    assertBusiness();
    assertTerminalPath(path);
    const headers = { "Content-Type": "application/json", ...(await extraHeaders?.()) };
    const request = authorizedFetch(`${API_URL}/v0${path}`, {
      method,
      headers,
      signal,
      body: body === undefined ? undefined : JSON.stringify(body),
    });
    const { ok, status, body: reply, date } = await waitForTerminalOperation(request, signal);
    const envelope = terminalEnvelopeSchema.safeParse(reply);
    assertTerminalOperationActive(signal);
    if (!envelope.success) throw new Error("BANK_TERMINAL_INVALID_API_RESPONSE");
    const { success, message, payload } = envelope.data;
    if (!ok || !success) {
      throw new Error(message || "BANK_TERMINAL_REQUEST_FAILED", { cause: failureOf(reply, status, "") });
    }
    // Ignore the date of a reply to a GET: the reply may come from an HTTP cache, with an old date.
    if (method !== "GET") setServiceTime(date);
    assertBusiness();
    const record = schema.safeParse(payload);
    if (!record.success) throw new Error("BANK_TERMINAL_INVALID_API_RESPONSE");
    return record.data;
  };
}
