import "./app-fonts";
import { secondScript, useSecondScript } from "./use-second-script";

/**
 * The screens of a web build, as the router asks for them. The first script has the way in and the home tab, and so
 * it stays small however many screens there are. All others come in the second.
 */
const first = require.context(
  "../app",
  true,
  /^\.\/(index|\(tabs\)\/dashboard|onboarding\/.*|(.*\/)?_layout)\.tsx$/,
);
// Only for their paths: whatever is asked of it comes from the second script.
const all = require.context("../app", true, /\.tsx$/, "lazy");

const laterScreen = (path: string) => ({
  default: function LaterScreen(props: object) {
    const script = useSecondScript();
    if (!script) return null;
    const Screen = script.screens()(path).default;
    return <Screen {...props} />;
  },
});

export const ctx = Object.assign((path: string) => first(path) ?? laterScreen(path), { keys: all.keys });

// Whoever opens another screen by its address needs the second script at once.
if (globalThis.location.pathname !== "/") secondScript().catch(() => {});
