import { useSecondScript } from "./use-second-script";

/**
 * The screens of a web build, as the router asks for them. The first script has the sign-in and the home tab, and so
 * it stays small however many screens there are. All others come in the second, as do the layouts that do not name
 * their first screen: the router reads that name while it starts.
 */
const first = require.context(
  "../app",
  true,
  /^\.\/(index|\(tabs\)\/dashboard|onboarding\/index|((\(tabs\)|\(tabs\)\/assistant|onboarding|capture|conversations|finance)\/)?_layout)\.tsx$/,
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
