/**
 * Returns the result of the task. If the task takes longer than `limitMs`, returns the result of `late` instead, which
 * may throw. The task itself continues in the background.
 */
export async function within<T>(limitMs: number, task: Promise<T>, late: () => T): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<void>((resolve) => {
    timer = setTimeout(resolve, limitMs);
  });
  return Promise.race([task, limit.then(late)]).finally(() => clearTimeout(timer));
}
