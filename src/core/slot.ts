/**
 * Lets a lower layer call a function of a higher one, which it must not import: sign-out asks the card terminals first,
 * the HTTP client signs the user out. The higher layer fills the slot at start-up.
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
