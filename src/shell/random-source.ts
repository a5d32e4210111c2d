import { getRandomValues, randomUUID } from "expo-crypto";

/** The phone's script engine has no secure random source of its own; ids and keys draw from this one. */
export function provideRandomSource() {
  const present = globalThis.crypto as Partial<Crypto> | undefined;
  if (present?.getRandomValues) return;
  Object.defineProperty(globalThis, "crypto", {
    configurable: true,
    value: { ...present, getRandomValues, randomUUID },
  });
}
