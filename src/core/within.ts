/** Waits for a task for at most `limitMs`, then returns the result of `late`, which may throw. The task continues. */
export async function within<T>(limitMs: number, task: Promise<T>, late: () => T): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<void>((resolve) => {
    timer = setTimeout(resolve, limitMs);
  });
  return Promise.race([task, limit.then(late)]).finally(() => clearTimeout(timer));
}
