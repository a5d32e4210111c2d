const listeners = new Set<() => void>();

export function subscribeAccessRefresh(listener: () => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** Call when the server rejects a request for lack of a permission, because the stored permissions may be outdated. */
export function requestAccessRefresh() {
  for (const listener of [...listeners]) listener();
}
