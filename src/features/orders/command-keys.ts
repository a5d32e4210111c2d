import { newStockDocumentId } from "@/domain/documents/stock-document-id";

// The service records a command at most once for each key. A retry of an unchanged command carries the same
// key; any change of its input gets a new one. Kept in memory only: the key of a sale that got no answer is also
// part of its draft. Sales and exchanges use this themselves; for other commands there is `sendOnce`.

interface Remembered<T> {
  fingerprint: string;
  value: T;
}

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

/** For a command whose documents carry ids of their own: the whole command is kept. */
export function rememberedCommand<T>(slot: string, fingerprint: string, build: () => T): T {
  const last = openCommand<T>(slot);
  if (last?.fingerprint === fingerprint) return last.value;
  const value = build();
  commands.set(slot, { fingerprint, value });
  return value;
}

/** The command that was sent and of which nobody knows how it ended: only the service can tell. */
export function openCommand<T>(slot: string): Remembered<T> | undefined {
  return (commands as Map<string, Remembered<T>>).get(slot);
}

export function forgetSaleCommandKey(slot: string): void {
  commands.delete(slot);
}
