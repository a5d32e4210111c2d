import { create } from "zustand";

/**
 * The commands that are being carried out, by slot. They outlive their screens: whoever leaves one and comes back
 * must not record the same thing again.
 */
const useCommandsUnderWay = create<Record<string, boolean>>(() => ({}));

export const useIsUnderWay = (slot: string) => useCommandsUnderWay((commands) => commands[slot] ?? false);

export const isUnderWay = (slot: string) => useCommandsUnderWay.getState()[slot] ?? false;

/** Carries a command out unless one of its slot is still under way: then nothing happens, and null comes back. */
export async function carryOutAlone<T>(slot: string, carryOut: () => Promise<T>): Promise<T | null> {
  if (useCommandsUnderWay.getState()[slot]) return null;
  useCommandsUnderWay.setState({ [slot]: true });
  try {
    return await carryOut();
  } finally {
    useCommandsUnderWay.setState({ [slot]: false });
  }
}
