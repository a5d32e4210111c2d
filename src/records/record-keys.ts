/** The cache keys of one kind of record. Refreshing a key also refreshes all keys that begin with it. */
export function recordKeys<const Name extends string>(name: Name) {
  return {
    all: [name] as const,
    lists: () => [name, "list"] as const,
    list: <Filters>(filters: Filters) => [name, "list", filters] as const,
    details: () => [name, "detail"] as const,
    detail: <Id>(id: Id) => [name, "detail", id] as const,
  };
}
