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

/** Decides at which page the app starts. The router reads the URL only after this, when it first renders. */
function beginAtAddress() {
  const { location, history } = globalThis;
  const isLanding = location.pathname + location.search + location.hash === "/";
  const isClosed = !isAuthenticatedNow() && !PUBLIC_PATHS.test(location.pathname);
  // Open the landing screen ("/") only if the first page is not known yet. Otherwise that screen would just flash up.
  if (isLanding || isClosed) history.replaceState(null, "", knownPlace() ?? "/");
  // Other URLs may need the second script, so load it now. The first script has only the sign-in and the home tab.
  else secondScript().catch(() => {});
  readAhead(location.pathname);
}
