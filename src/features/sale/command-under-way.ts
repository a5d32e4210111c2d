import { create } from "zustand";

/**
 * Whether a command, such as recording a sale, is in progress, by slot (`saleSlot`, `exchangeSlot` …). Not kept in the
 * screen's state: a user who leaves the screen and returns must not be able to record the same thing again.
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
