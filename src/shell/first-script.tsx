import { useSecondScript } from "./use-second-script";

/**
 * The screens of a web build: metro.config.js replaces the router's own list with this file. The first script stays
 * small however many screens there are: it has only the landing screen, the sign-in, the home tab and their layouts,
 * and the layouts with an `initialRouteName`, which the router reads at startup. All other screens and layouts are in
 * the second script.
 */
const first = require.context(
  "../app",
  true,
  /^\.\/(index|\(tabs\)\/dashboard|onboarding\/index|((\(tabs\)|\(tabs\)\/assistant|onboarding|capture|conversations|finance)\/)?_layout)\.tsx$/,
);
// Used only for the paths of all screens (`keys`). The screens themselves are loaded with the second script.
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
