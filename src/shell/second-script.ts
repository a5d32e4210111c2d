/**
 * Code that is not needed while the app starts. A web build loads it as a second script, together with everything that
 * only this file imports. On phones, it is part of the single bundle and just runs later.
 */
import { sumOf } from "@/domain/money/reckon";
import { NumericField } from "@/money/numeric-field";
import { branchKeys } from "@/records/branches/api";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { recallHandScanner } from "@/ui/form/hand-scanner";
import { MobileScreenHeader } from "@/ui/header/screen-header";
// Imported for its side effect: the browser's back button then closes open sheets and dialogs.
import "@/ui/in-front";

export {
  getFrozenTerminalWorkflow,
  switchRefusal,
  withTerminalContextChange,
} from "@/features/bank-terminals/context";
export { AppOverlays } from "./overlays";

/**
 * `screens()(path)` returns the module of a screen file, whose path is relative to src/app, such as "./gallery.tsx".
 * Only web builds load screens this way. `screens` is a function, so that importing this file does not create the list
 * of all screens yet.
 */
export const screens = () => require.context("../app", true, /\.tsx$/);

/**
 * An imported module runs only when it is first used. This function uses the modules that most screens need, so that
 * the first tap does not have to wait for them. It also restores whether a hand scanner is in use. Call it when idle.
 */
export const readAhead = () => [
  screens(),
  branchKeys,
  sumOf,
  MobileScreenHeader,
  NumericField,
  ConfirmDialog,
  recallHandScanner(),
];
