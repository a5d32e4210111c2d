export type ScanQueueOutcome<Answer> =
  | { status: "full" }
  | { status: "cancelled"; count: number }
  | { status: "resolved"; code: string; result: Answer }
  | { status: "failed"; code: string; error: unknown };

type ScanQueueOptions<Context, Answer> = {
  /** Maximum number of codes in the queue, including the one being looked up. */
  capacity?: number;
  lookup: (code: string, context: Context) => Promise<Answer>;
  /** Returns false for an outdated context, for example after a branch switch. Codes with that context are dropped. */
  isCurrent: (context: Context) => boolean;
  /** `context` is undefined when the whole queue was cancelled. */
  onOutcome: (outcome: ScanQueueOutcome<Answer>, context?: Context) => void;
  /** Called with the code when its lookup starts, and with null when it has ended or was cancelled. */
  onActiveChange?: (code: string | null) => void;
};

/** Looks codes up one at a time, in the order in which they were added. */
export function createScanQueue<Context, Answer>(options: ScanQueueOptions<Context, Answer>) {
  const { capacity = 32, lookup, isCurrent, onOutcome, onActiveChange } = options;
  let waiting: { code: string; context: Context }[] = [];
  let isBusy = false;
  let isDisposed = false;
  /** Incremented when the queue is cancelled or disposed, so that the result of a lookup still in flight is ignored. */
  let generation = 0;

  const size = () => waiting.length + (isBusy ? 1 : 0);

  async function processNext(): Promise<void> {
    if (isBusy || isDisposed) return;
    const entry = waiting.shift();
    if (!entry) return;
    const { code, context } = entry;
    const startedIn = generation;
    const isDropped = () => isDisposed || generation !== startedIn;
    isBusy = true;
    onActiveChange?.(code);
    try {
      const outcome = isCurrent(context) ? await look(code, context) : CANCELLED;
      if (isDropped()) return;
      if (isCurrent(context)) onOutcome(outcome, context);
      else if (outcome.status !== "failed") onOutcome(CANCELLED, context);
    } finally {
      if (!isDropped()) {
        isBusy = false;
        onActiveChange?.(null);
        void processNext();
      }
    }
  }

  async function look(code: string, context: Context): Promise<ScanQueueOutcome<Answer>> {
    try {
      return { status: "resolved", code, result: await lookup(code, context) };
    } catch (error) {
      return { status: "failed", code, error };
    }
  }

  function drop() {
    generation += 1;
    waiting = [];
    isBusy = false;
  }

  return {
    /** Returns whether the code was accepted. */
    enqueue(code: string, context: Context): boolean {
      if (isDisposed || !isCurrent(context)) return false;
      if (size() >= capacity) {
        onOutcome({ status: "full" }, context);
        return false;
      }
      waiting.push({ code, context });
      void processNext();
      return true;
    },

    cancel(): void {
      if (isDisposed) return;
      const count = size();
      drop();
      onActiveChange?.(null);
      if (count > 0) onOutcome({ status: "cancelled", count });
    },

    dispose(): void {
      isDisposed = true;
      drop();
    },
  };
}

const CANCELLED = { status: "cancelled", count: 1 } as const;
