/**
 * What nobody needs while the app starts. A web build brings it in a second script, with everything that only this
 * file leads to; elsewhere it lies in the one bundle and is merely run late.
 */
export { getFrozenTerminalWorkflow, withTerminalContextChange } from "@/features/bank-terminals/context";
export { AppOverlays } from "./overlays";

/** A function, since only a web build has screens to fetch from here. */
export const screens = () => require.context("../app", true, /\.tsx$/);
