/** Waits for a task, but not for ever: after this time `late` gives the result, or throws. The task itself goes on. */
export async function within<T>(limitMs: number, task: Promise<T>, late: () => T): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<void>((resolve) => {
    timer = setTimeout(resolve, limitMs);
  });
  return Promise.race([task, limit.then(late)]).finally(() => clearTimeout(timer));
}
