import { useEffect, useState } from "react";

/**
 * The screens of a web build, as the router asks for them. The first script has the way in and the home tab, and so
 * it stays small however many screens there are. The second, with all others, travels while the first one starts.
 */
const first = require.context(
  "../app",
  true,
  /^\.\/(index|\(tabs\)\/dashboard|onboarding\/.*|(.*\/)?_layout)\.tsx$/,
);
// Only for their paths: whatever is asked of it comes from the second script.
const all = require.context("../app", true, /\.tsx$/, "lazy");

type SecondScript = typeof import("./second-script");
let arrived: SecondScript | undefined;
const arrival = import("./second-script").then((script) => {
  arrived = script;
  return script;
});

// Not React's `lazy`: what that draws late it holds back for another 300 ms.
const laterScreen = (path: string) => ({
  default: function LaterScreen(props: object) {
    const [script, setScript] = useState(arrived);
    useEffect(() => {
      const fail = (error: unknown) =>
        setScript(() => {
          throw error;
        });
      if (!script) arrival.then(setScript, fail);
    }, [script]);
    if (!script) return null;
    const Screen = script.screens(path).default;
    return <Screen {...props} />;
  },
});

export const ctx = Object.assign((path: string) => first(path) ?? laterScreen(path), { keys: all.keys });
