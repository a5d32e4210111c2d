type TaskQueue = <T>(task: () => Promise<T>) => Promise<T>;

/** Returns a function that runs one task at a time, in the order of the calls. A failed task does not stop the next. */
export function taskQueue(): TaskQueue {
  let tail: Promise<unknown> = Promise.resolve();
  return (task) => {
    const result = tail.then(task, task);
    tail = result.catch(() => {});
    return result;
  };
}

/** Like `taskQueue`, but with a separate queue for each key. The queues do not wait for each other. */
export function keyedTaskQueue() {
  const tails = new Map<string, Promise<unknown>>();
  return <T>(key: string, task: () => Promise<T>): Promise<T> => {
    const result = (tails.get(key) ?? Promise.resolve()).then(task);
    const tail = result
      .catch(() => {})
      .then(() => {
        if (tails.get(key) === tail) tails.delete(key);
      });
    tails.set(key, tail);
    return result;
  };
}
