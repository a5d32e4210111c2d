/**
 * For calling a function that cannot be imported, because it is in a higher layer or the import would be circular. For
 * example, the WebSocket asks the assistant feature which run to resume. The slot is filled while the app starts; until
 * then, `call` does nothing and returns undefined.
 */
export type Slot<F extends (...args: never[]) => unknown> = {
  fill: (implementation: F) => void;
  get: () => F | undefined;
  call: (...args: Parameters<F>) => ReturnType<F> | undefined;
};

/** A slot that throws if it is called before it is filled, so that its check cannot be skipped by accident. */
export type Guard<F extends (...args: never[]) => unknown> = Omit<Slot<F>, "call"> & {
  call: (...args: Parameters<F>) => ReturnType<F>;
};

export function slot<F extends (...args: never[]) => unknown>(
  name: string,
  options: { guard: true },
): Guard<F>;
export function slot<F extends (...args: never[]) => unknown>(name: string): Slot<F>;
export function slot<F extends (...args: never[]) => unknown>(
  name: string,
  options?: { guard: true },
): Slot<F> {
  let filled: F | undefined;
  return {
    fill: (implementation) => {
      filled = implementation;
    },
    get: () => filled,
    call: (...args) => {
      if (!filled && options?.guard) throw new Error(`The guard "${name}" is not filled`);
      return filled?.(...args) as ReturnType<F> | undefined;
    },
  };
}
