import "./app-fonts";
import { isAuthenticatedNow } from "@/core/session/auth-store";
import { fillSlots } from "./fill-slots";
import { knownPlace } from "./known-place";
import { provideRandomSource } from "./random-source";
import { readAhead } from "./read-ahead";
import { restoreLastStart } from "./restore-last-start";
import { secondScript } from "./use-second-script";

provideRandomSource();
fillSlots();
void restoreLastStart().then(beginAtAddress);

/** Open to whoever has not signed in yet. */
const PUBLIC_PATHS = /^\/(onboarding|dev)(\/|$)/;

/** Runs before the router reads the address, which it does in a task of its own. */
function beginAtAddress() {
  const { location, history } = globalThis;
  const isLanding = location.pathname + location.search + location.hash === "/";
  const isClosed = !isAuthenticatedNow() && !PUBLIC_PATHS.test(location.pathname);
  // The landing screen would only pass by where it has nothing to ask.
  if (isLanding || isClosed) history.replaceState(null, "", knownPlace() ?? "/");
  // The first script has the sign-in and the home tab alone.
  else secondScript().catch(() => {});
  readAhead(location.pathname);
}
