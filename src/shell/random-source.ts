import { getRandomValues, randomUUID } from "expo-crypto";

/** Adds secure random numbers on phones, whose JavaScript engine has none. Ids and idempotency keys use them. */
export function provideRandomSource() {
  const present = globalThis.crypto as Partial<Crypto> | undefined;
  if (present?.getRandomValues) return;
  Object.defineProperty(globalThis, "crypto", {
    configurable: true,
    value: { ...present, getRandomValues, randomUUID },
  });
}
