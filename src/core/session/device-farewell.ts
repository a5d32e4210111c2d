import { logWarning } from "../log";
import { slot } from "../slot";
import { within } from "../within";

const PATIENCE_MS = 4000;

/** Tells the server that this phone no longer belongs to the user: no push, no install under their name. */
export const forgetDevice = slot<() => Promise<unknown>>("forget this device on the server");

/** A slow network holds nobody back for longer than four seconds; the requests then end unobserved. */
export async function forgetDeviceOnServer(): Promise<void> {
  const farewell = forgetDevice.call() ?? Promise.resolve();
  await within(PATIENCE_MS, farewell, () => {}).catch((error) =>
    logWarning("Push unregister on logout failed:", error),
  );
}
