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

/** Paths that can be opened without signing in. */
const PUBLIC_PATHS = /^\/(onboarding|dev)(\/|$)/;

/** Runs before the router reads the URL, since the router first renders in a later task. */
function beginAtAddress() {
  const { location, history } = globalThis;
  const isLanding = location.pathname + location.search + location.hash === "/";
  const isClosed = !isAuthenticatedNow() && !PUBLIC_PATHS.test(location.pathname);
  // Skip the landing screen if it need not ask the server: it would only appear for a moment.
  if (isLanding || isClosed) history.replaceState(null, "", knownPlace() ?? "/");
  // Other URLs may need the second script, so load it now: the first one has only the sign-in and the home tab.
  else secondScript().catch(() => {});
  readAhead(location.pathname);
}
