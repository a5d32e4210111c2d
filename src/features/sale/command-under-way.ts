import { create } from "zustand";

/**
 * The commands in progress, such as recording a sale: the value of a slot (`saleSlot`, `exchangeSlot` …) is true while
 * its command is running. This is a store and not state of a screen, so that a user who leaves the screen and returns
 * cannot record the same thing twice.
 */
const useCommandsUnderWay = create<Record<string, boolean>>(() => ({}));

export const useIsUnderWay = (slot: string) => useCommandsUnderWay((commands) => commands[slot] ?? false);

export const isUnderWay = (slot: string) => useCommandsUnderWay.getState()[slot] ?? false;

/** Runs the command. If another one is still in progress in the same slot, does nothing and returns null. */
export async function runUnlessBusy<T>(slot: string, carryOut: () => Promise<T>): Promise<T | null> {
  if (useCommandsUnderWay.getState()[slot]) return null;
  useCommandsUnderWay.setState({ [slot]: true });
  try {
    return await carryOut();
  } finally {
    useCommandsUnderWay.setState({ [slot]: false });
  }
}
