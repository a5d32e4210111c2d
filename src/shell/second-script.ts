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
 * `screens()(path)` loads the screen with this path. Only web builds load screens this way, so the list of all screens
 * is created on the first call, not on import.
 */
export const screens = () => require.context("../app", true, /\.tsx$/);

/** Runs the modules that most screens import. Call this when idle: otherwise the first tap has to wait for them. */
export const readAhead = () => [
  screens(),
  branchKeys,
  sumOf,
  MobileScreenHeader,
  NumericField,
  ConfirmDialog,
  recallHandScanner(),
];
