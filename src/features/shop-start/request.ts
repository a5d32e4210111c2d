import { getUserFacingErrorMessage, sanitizeUserFacingMessage } from "@/core/errors";
import { authorizedFetch } from "@/core/http/authorized-fetch";
import { API_URL } from "@/core/http/server-address";
import { asRecord } from "./records";

/** `refused` tells an answer of the server apart from a line that failed. */
export class ShopStartRequestError extends Error {
  readonly code: string | null;
  constructor(
    message: string,
    readonly status: number | null,
    readonly refused: boolean,
    options: { code?: string | null; cause?: unknown } = {},
  ) {
    super(message, "cause" in options ? { cause: options.cause } : undefined);
    this.name = "ShopStartRequestError";
    this.code = options.code ?? null;
  }
}

export const HANDOFF_INVALID_CODE = "HANDOFF_INVALID";
export const shopStartErrorCode = (error: unknown) =>
  error instanceof ShopStartRequestError ? error.code : null;
export const isRefused = (error: unknown) => error instanceof ShopStartRequestError && error.refused;

export type Reader<T> = (payload: unknown) => T | null;

export async function readEnvelope<T>(response: Response, reader: Reader<T>, fallback: string): Promise<T> {
  const body = asRecord(await response.json().catch(() => null));
  if (response.ok && body && body.success !== false) {
    const value = reader(body.payload);
    if (value === null) throw new ShopStartRequestError(fallback, response.status, false);
    return value;
  }
  const message = typeof body?.message === "string" ? sanitizeUserFacingMessage(body.message) : null;
  throw new ShopStartRequestError(
    message || fallback,
    response.status,
    body !== null && response.status < 500,
    {
      code: typeof body?.error === "string" && body.error ? body.error : null,
    },
  );
}

export async function shopStartRequest<T>(
  path: string,
  reader: Reader<T>,
  fallback: string,
  { method = "GET", body, signal }: { method?: "GET" | "POST"; body?: object; signal?: AbortSignal } = {},
): Promise<T> {
  let response: Response;
  try {
    response = await authorizedFetch(`${API_URL}/v0/shop-start${path}`, {
      method,
      signal,
      headers: { Accept: "application/json", ...(body && { "Content-Type": "application/json" }) },
      ...(body && { body: JSON.stringify(body) }),
    });
  } catch (failure) {
    if (signal?.aborted) throw failure;
    throw new ShopStartRequestError(getUserFacingErrorMessage(failure, fallback), null, false, {
      cause: failure,
    });
  }
  return readEnvelope(response, reader, fallback);
}
