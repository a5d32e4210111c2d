/** Thrown after an abort, for example by the user. "AbortError" is the usual name for errors of aborted operations. */
class TerminalOperationAbortedError extends Error {
  constructor() {
    super("The terminal operation was stopped");
    this.name = "AbortError";
  }
}

export function assertTerminalOperationActive(signal?: AbortSignal) {
  if (signal?.aborted) throw new TerminalOperationAbortedError();
}

/** Waits for the promise, but rejects as soon as the signal is aborted. */
export async function waitForTerminalOperation<T>(promise: Promise<T>, signal?: AbortSignal): Promise<T> {
  if (!signal) return promise;
  let stop = () => {};
  const aborted = new Promise<never>((_, reject) => {
    stop = () => reject(new TerminalOperationAbortedError());
    if (signal.aborted) stop();
    else signal.addEventListener("abort", stop);
  });
  try {
    return await Promise.race([promise, aborted]);
  } finally {
    signal.removeEventListener("abort", stop);
  }
}
