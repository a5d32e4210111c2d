import type { Ctx } from "./context";
import { Refusal } from "./reply";
import { records } from "./shop";

type Kind = "SALE" | "DEPOSIT" | "PAYMENT" | "RETURN";

interface Kept {
  kind: Kind;
  body: string;
  result: unknown;
}

const keptOf = records("idempotency", () => new Map<string, Kept>());

/**
 * Runs `carryOut` once per idempotency key: a retry gets the first result again. Rejects a key that was already used
 * for another kind of request or with another body, each with its own error code.
 */
export function once<T>(c: Ctx, kind: Kind, body: unknown, carryOut: () => T): T {
  const key = c.req.header("idempotency-key");
  if (!key) return carryOut();
  const text = JSON.stringify(body);
  const kept = keptOf(c.var).get(key);
  if (!kept) {
    const result = carryOut();
    keptOf(c.var).set(key, { kind, body: text, result });
    return result;
  }
  if (kept.kind !== kind)
    throw new Refusal("OPEN_BALANCE_CONFLICT", "این فروش پیش‌تر به شکل دیگری ثبت شده است", 409);
  if (kept.body !== text)
    throw new Refusal("OPEN_BALANCE_IDEMPOTENCY_CONFLICT", "این فروش پیش‌تر ثبت شده است", 409);
  return kept.result as T;
}
