import { Platform } from "react-native";
import { asRecord, getUserFacingErrorMessage } from "@/core/errors";
import { DATABASE_DAMAGE } from "../sqlite";
import { tm } from "./messages";

/** Error messages by pattern. The first pattern that matches the error's code and message decides. */
const SENTENCES: [RegExp, string][] = [
  [/PROBE_OBSERVATION_PENDING/, tm.probePending],
  [/PROBE_CONNECTION_FAILED/, tm.probeFailed],
  [/PROBE_(RETRY_REQUIRED|CONFIGURATION_CHANGED)/, tm.probeRetry],
  [/PROBE_INVALID_RESPONSE/, tm.probeNoIdentity],
  [/PROBE_IDENTITY_MISMATCH/, tm.identityMismatch],
  [/PROBE_UNAVAILABLE/, tm.probeUnavailable],
  [/LOCAL_NETWORK_PERMISSION_DENIED/, tm.lanPermissionDenied],
  [/TRANSPORT_FAILURE|TRANSPORT_TIMEOUT|CONNECTION_TIMEOUT|CONNECTION_CLOSED|APP_BACKGROUNDED/, tm.lanHelp],
  // The terminal's protocol cannot report a payment's result again, or cannot cancel the payment. A protocol without
  // purchases would cause the same error, but screens send no amounts to such terminals.
  [/^PROFILE_UNAVAILABLE/, tm.settleBySlip(tm.reconcile)],
  [/PROFILE_UNAVAILABLE|PROFILE_UNCERTIFIED/, tm.uncertified],
  [/NATIVE_/, tm.nativeRequired],
  [/UNRESOLVED|BUSY|CONTEXT_CONFLICT/, tm.contextLocked],
  [/POSTING_PAUSED/, tm.refundBegun],
  [/SOCKET_UNCONFIRMED|ARM_UNCERTAIN/, tm.unknown],
  [/INVALID_CONFIGURATION/, tm.configurationInvalid],
  [/INVALID_(RECONCILIATION|REFUND)_PROOF/, tm.proofRefused],
  [/CONFLICTING_BANK_EVIDENCE/, tm.conflict],
  [/OTHER_EXECUTOR|ATTEMPT_NOT_FOUND/, tm.otherPhone],
  [/_CORRUPT/, tm.storeDamaged],
  [DATABASE_DAMAGE, tm.storeDamaged],
  [/^BANK_TERMINAL_/, `${tm.noOnline} · ${tm.retry}`],
];

function terminalFailureText(failure: unknown): string {
  const code = asRecord(failure)?.code;
  const message = failure instanceof Error ? failure.message : String(failure);
  return `${typeof code === "string" ? code : ""} ${message}`.trim();
}

/** Returns a message that tells the user what went wrong with a card terminal. */
export function terminalErrorMessage(failure: unknown): string {
  const text = terminalFailureText(failure);
  const sentence = SENTENCES.find(([pattern]) => pattern.test(text))?.[1];
  // Without access to the local network, no terminal responds. iOS does not tell the app whether the user denied this
  // access, so the message asks the user to check the phone's settings.
  const mayBeRefused = Platform.OS === "ios" && (sentence === tm.lanHelp || sentence === tm.probeFailed);
  return mayBeRefused ? `${sentence} ${tm.lanOnIphone}` : (sentence ?? getUserFacingErrorMessage(failure));
}
