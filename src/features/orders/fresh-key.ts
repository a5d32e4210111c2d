/** A key under which the service records a command once. The phone's engine may have no random UUIDs. */
export function freshKey(): string {
  const { crypto } = globalThis as Partial<typeof globalThis>;
  return crypto?.randomUUID?.() ?? `${Date.now()}-${Math.random().toString(16).slice(2)}`;
}
