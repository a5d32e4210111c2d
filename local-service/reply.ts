import type { Context } from "hono";
import type { ContentfulStatusCode } from "hono/utils/http-status";

/** Returns a successful reply in the usual envelope: `success`, `payload` and perhaps a Persian `message` to show. */
export function ok(c: Context, payload: unknown, message?: string, status: ContentfulStatusCode = 200) {
  return c.json({ success: true, payload, ...(message ? { message } : {}) }, status);
}

export function refuse(
  c: Context,
  status: ContentfulStatusCode,
  code: string,
  message: string,
  payload: unknown = null,
) {
  return c.json({ success: false, payload, message, error: code, code }, status);
}

export const notFound = (c: Context, what: string) => refuse(c, 404, "NOT_FOUND", `${what} پیدا نشد`);

export const invalid = (c: Context, message: string) => refuse(c, 400, "VALIDATION", message);

export type Body = Record<string, unknown>;

/** Returns the JSON object in the request's body, or an empty object if the body is anything else. */
export async function bodyOf(c: Context): Promise<Body> {
  const body: unknown = await c.req.json().catch(() => null);
  return typeof body === "object" && body !== null && !Array.isArray(body) ? (body as Body) : {};
}

export const textOf = (value: unknown) => (typeof value === "string" ? value.trim() : "");

/** Thrown anywhere in a route to reject the request. The code is for the app, the message for the user. */
export class Refusal extends Error {
  constructor(
    readonly code: string,
    message: string,
    readonly status: 200 | 400 | 404 | 409 = 400,
  ) {
    super(message);
  }
}
