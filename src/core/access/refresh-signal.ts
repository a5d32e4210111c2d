const listeners = new Set<() => void>();

export function subscribeAccessRefresh(listener: () => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** The server refused something for lack of a right: what the phone knows of the user's rights is old. */
export function requestAccessRefresh() {
  for (const listener of [...listeners]) listener();
}
