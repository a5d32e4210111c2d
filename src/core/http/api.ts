import { NetworkRequestError } from "../errors";
import { authorizedFetch } from "./authorized-fetch";
import type { ServerReply } from "./fetch-reply";
import { pathValue, UnsafePathValueError } from "./path";
import { API_URL } from "./server-address";

type ApiFailure = { status: number; value: unknown };

/**
 * `error.value` is the body of the reply. If the service did not reply, `error.value` is the error that was thrown,
 * usually a `NetworkRequestError`, or null if a gateway rejected the request.
 */
export type ApiResult<T> =
  { data: T; error: null; status: number } | { data: null; error: ApiFailure; status: number };

type QueryValue = string | number | boolean | null | undefined;

type RequestOptions = {
  headers?: Record<string, string>;
  query?: Record<string, QueryValue | QueryValue[]>;
  fetch?: Omit<RequestInit, "method" | "headers" | "body">;
};

/** Sends the request with this token instead of the stored session's. */
export const withToken = (token: string): RequestOptions => ({
  headers: { Authorization: `Bearer ${token}` },
});

type Read = (options?: RequestOptions) => Promise<ApiResult<unknown>>;
type Write = (body?: unknown, options?: RequestOptions) => Promise<ApiResult<unknown>>;

type Verbs = { get: Read; post: Write & { post: Write }; put: Write; patch: Write; delete: Write };

/** A request path that is built step by step, as in `api.v0.orders({ orderId }).items.get()`. */
type ApiPath = Verbs & { [segment: string]: ApiPath } & {
  (value: Record<string, string | number>): ApiPath;
  // Path segments named like members of every function. Without these lines, they would have those members' types.
  apply: ApiPath;
  bind: ApiPath;
};

const VERBS = ["get", "post", "put", "patch", "delete"];
const NO_REPLY_STATUS = 503;
/**
 * Not found, too large, too many requests. A gateway's HTML page with one of these statuses counts as a rejection, not
 * as a lost connection, because an immediate retry would fail too.
 */
const FINAL_STATUSES = [404, 413, 429];

export const api = buildPath([]) as { v0: ApiPath };

function buildPath(segments: (string | number)[]): unknown {
  const call = (...args: unknown[]) => {
    const verb = String(segments.at(-1));
    if (VERBS.includes(verb)) return request(verb, segments.slice(0, -1), args);
    return buildPath([...segments, ...(Object.values(args[0] as object) as (string | number)[])]);
  };
  return new Proxy(call, {
    get: (_, name) => (typeof name === "string" ? buildPath([...segments, name]) : undefined),
  });
}

async function request(
  verb: string,
  segments: (string | number)[],
  args: unknown[],
): Promise<ApiResult<unknown>> {
  const [body, options = {}] = (verb === "get" ? [undefined, args[0]] : args) as [unknown, RequestOptions?];
  try {
    const path = segments.map(pathValue).join("/");
    const reply = await authorizedFetch(`${API_URL}/${path}${queryString(options.query)}`, {
      ...options.fetch,
      method: verb.toUpperCase(),
      headers: body == null ? options.headers : { "Content-Type": "application/json", ...options.headers },
      body: body == null ? undefined : JSON.stringify(body),
    });
    return asResult(reply);
  } catch (error) {
    return error instanceof UnsafePathValueError ? failure(error.status, error) : noReply(error);
  }
}

export const noReply = (error: unknown): ApiResult<unknown> => failure(NO_REPLY_STATUS, error);

export function asResult({ ok, status, body }: ServerReply): ApiResult<unknown> {
  if (ok) return { data: body, error: null, status };
  // A gateway in front of the service may reply in its place, for example if the phone uses a VPN. Discard the HTML
  // page that the gateway sends, because it is no use to the user.
  const isPage = typeof body === "string" && body.trimStart().startsWith("<");
  if (!isPage) return failure(status, body);
  return FINAL_STATUSES.includes(status)
    ? failure(status, null)
    : noReply(new NetworkRequestError("offline"));
}

function failure(status: number, value: unknown): ApiResult<unknown> {
  return { data: null, error: { status, value }, status };
}

function queryString(query: RequestOptions["query"] = {}): string {
  const pairs = Object.entries(query).flatMap(([name, value]) =>
    [value]
      .flat()
      .filter((entry) => entry !== undefined && entry !== null)
      .map((entry) => `${encodeURIComponent(name)}=${encodeURIComponent(String(entry))}`),
  );
  return pairs.length > 0 ? `?${pairs.join("&")}` : "";
}
