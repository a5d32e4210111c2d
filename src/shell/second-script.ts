/**
 * What nobody needs while the app starts. A web build brings it in a second script, with everything that only this
 * file leads to; elsewhere it lies in the one bundle and is merely run late.
 */
import { sumOf } from "@/domain/money/reckon";
import { NumericField } from "@/money/numeric-field";
import { branchKeys } from "@/records/branches/api";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { recallHandScanner } from "@/ui/form/hand-scanner";
import { MobileScreenHeader } from "@/ui/header/screen-header";
// From here on a browser's way back closes what stands in front.
import "@/ui/in-front";

export {
  getFrozenTerminalWorkflow,
  switchRefusal,
  withTerminalContextChange,
} from "@/features/bank-terminals/context";
export { AppOverlays } from "./overlays";

/** A function, since only a web build has screens to fetch from here. */
export const screens = () => require.context("../app", true, /\.tsx$/);

/** Runs what most screens lead to while nobody waits; the first press would have to wait for it. */
export const readAhead = () => [
  screens(),
  branchKeys,
  sumOf,
  MobileScreenHeader,
  NumericField,
  ConfirmDialog,
  recallHandScanner(),
];
