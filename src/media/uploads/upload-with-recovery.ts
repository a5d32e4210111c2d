const MAX_STALLS = 2;

type Try = {
  signal: AbortSignal;
  /** Call this on upload progress. `isAllSent` means that only the response is missing. */
  onProgress: (isAllSent: boolean) => void;
};

type RecoveryOptions = {
  signal: AbortSignal;
  /** The longest time without upload progress. */
  stallMs?: number;
  /** The longest wait for the response, once the whole file has been sent. */
  responseMs?: number;
  retryDelaysMs?: readonly number[];
  isRetryable: (error: unknown) => boolean;
  stalledError: () => Error;
  cancelledError: () => Error;
  onRetry?: () => void;
};

/**
 * Uploads over a weak connection: aborts attempts that stall, and retries a few times if `isRetryable` accepts the
 * error. For a stalled attempt, that is the error from `stalledError`.
 */
export async function uploadWithRecovery<T>(
  attempt: (one: Try) => Promise<T>,
  {
    signal,
    stallMs = 20_000,
    responseMs = 60_000,
    retryDelaysMs = [2000, 5000],
    isRetryable,
    stalledError,
    cancelledError,
    onRetry,
  }: RecoveryOptions,
): Promise<T> {
  let stalls = 0;
  for (let tries = 0; ; tries += 1) {
    if (signal.aborted) throw cancelledError();
    const outcome = await runTry(attempt, signal, stallMs, responseMs);
    if ("result" in outcome) return outcome.result;
    if (signal.aborted) throw cancelledError();
    if (outcome.isStalled) stalls += 1;
    const error = outcome.isStalled ? stalledError() : outcome.error;
    if (tries >= retryDelaysMs.length || stalls >= MAX_STALLS || !isRetryable(error)) throw error;
    onRetry?.();
    await pause(retryDelaysMs[tries], signal);
  }
}

type Outcome<T> = { result: T } | { error: unknown; isStalled: boolean };

async function runTry<T>(
  attempt: (one: Try) => Promise<T>,
  uploadSignal: AbortSignal,
  stallMs: number,
  responseMs: number,
): Promise<Outcome<T>> {
  const controller = new AbortController();
  const abort = () => controller.abort();
  let isStalled = false;
  let isOver = false;
  let watchdog: ReturnType<typeof setTimeout> | undefined;
  const watch = (limitMs: number) => {
    clearTimeout(watchdog);
    // A late progress event must not restart the timer of a finished attempt.
    if (isOver) return;
    watchdog = setTimeout(() => {
      isStalled = true;
      abort();
    }, limitMs);
  };
  uploadSignal.addEventListener("abort", abort);
  watch(stallMs);
  try {
    const result = await attempt({
      signal: controller.signal,
      onProgress: (isAllSent) => watch(isAllSent ? responseMs : stallMs),
    });
    return { result };
  } catch (error) {
    return { error, isStalled };
  } finally {
    isOver = true;
    clearTimeout(watchdog);
    uploadSignal.removeEventListener("abort", abort);
  }
}

/** Ends early when the upload is cancelled. */
function pause(ms: number, signal: AbortSignal): Promise<void> {
  return new Promise((resolve) => {
    const done = () => {
      clearTimeout(timer);
      signal.removeEventListener("abort", done);
      resolve();
    };
    const timer = setTimeout(done, ms);
    signal.addEventListener("abort", done);
  });
}
