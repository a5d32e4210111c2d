import { newStockDocumentId } from "@/domain/documents/stock-document-id";

// Idempotency keys: the service records a command at most once per key. A retry of an unchanged command uses the same
// key; a command with changed input gets a new one. The keys are kept in memory. The key of a sale that got no response
// is also saved in its draft, and is used again even if the cart has changed. Sales and exchanges call these functions
// directly; payments, refunds and similar commands use them through `sendOnce`.

interface Remembered<T> {
  fingerprint: string;
  value: T;
}

/** The last command of each slot. A slot names what the command is about, such as "sale:" followed by a business id. */
const commands = new Map<string, Remembered<unknown>>();

export function saleSlot(businessId: string | null | undefined): string {
  return `sale:${businessId ?? ""}`;
}

export function exchangeSlot(businessId: string | null | undefined): string {
  return `exchange:${businessId ?? ""}`;
}

export function saleCommandKeyFor(slot: string, fingerprint: string): string {
  return rememberedCommand(slot, fingerprint, newStockDocumentId);
}

/** Like `saleCommandKeyFor`, but remembers any value, such as a whole command with the ids that a retry must reuse. */
export function rememberedCommand<T>(slot: string, fingerprint: string, build: () => T): T {
  const last = openCommand<T>(slot);
  if (last?.fingerprint === fingerprint) return last.value;
  const value = build();
  commands.set(slot, { fingerprint, value });
  return value;
}

/** Returns the last command of this slot. Callers remove it with `forgetSaleCommandKey` once they know its outcome. */
export function openCommand<T>(slot: string): Remembered<T> | undefined {
  return (commands as Map<string, Remembered<T>>).get(slot);
}

export function forgetSaleCommandKey(slot: string): void {
  commands.delete(slot);
}
