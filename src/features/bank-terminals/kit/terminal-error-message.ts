import { Platform } from "react-native";
import { asRecord, getUserFacingErrorMessage } from "@/core/errors";
import { DATABASE_DAMAGE } from "../sqlite";
import { tm } from "./messages";

/** The first that is found in a failure's code and message counts. */
const SENTENCES: [RegExp, string][] = [
  [/PROBE_OBSERVATION_PENDING/, tm.probePending],
  [/PROBE_CONNECTION_FAILED/, tm.probeFailed],
  [/PROBE_RETRY_REQUIRED/, tm.probeRetry],
  [/PROBE_INVALID_RESPONSE/, tm.probeNoIdentity],
  [/PROBE_IDENTITY_MISMATCH/, tm.identityMismatch],
  [/PROBE_UNAVAILABLE/, tm.probeUnavailable],
  [/LOCAL_NETWORK_PERMISSION_DENIED/, tm.lanPermissionDenied],
  [/TRANSPORT_FAILURE|TRANSPORT_TIMEOUT|CONNECTION_TIMEOUT|CONNECTION_CLOSED|APP_BACKGROUNDED/, tm.lanHelp],
  // No screen sends an amount to a terminal that takes none: this one was asked about an earlier payment.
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

/** What went wrong with a card terminal, in a sentence for the seller. */
export function terminalErrorMessage(failure: unknown): string {
  const text = terminalFailureText(failure);
  const sentence = SENTENCES.find(([pattern]) => pattern.test(text))?.[1];
  // An iPhone does not tell whether the user refused the app the shop's network: no terminal answers then.
  const mayBeRefused = Platform.OS === "ios" && (sentence === tm.lanHelp || sentence === tm.probeFailed);
  return mayBeRefused ? `${sentence} ${tm.lanOnIphone}` : (sentence ?? getUserFacingErrorMessage(failure));
}
