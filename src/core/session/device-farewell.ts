import { logWarning } from "../log";
import { slot } from "../slot";
import { within } from "../within";

const PATIENCE_MS = 4000;

/** Removes this phone from the user's push devices and app installations on the server. */
export const forgetDevice = slot<() => Promise<unknown>>("forget this device on the server");

/** Waits at most four seconds, so that a slow network does not delay the sign-out. The requests continue after that. */
export async function forgetDeviceOnServer(): Promise<void> {
  const farewell = forgetDevice.call() ?? Promise.resolve();
  await within(PATIENCE_MS, farewell, () => {}).catch((error) =>
    logWarning("Push unregister on logout failed:", error),
  );
}
