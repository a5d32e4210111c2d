/** The codes of `TerminalPaymentError`. The `issue` of an attempt is one of them, or undefined. */
export const terminalPaymentErrorCodes = [
  "INVALID_CONFIGURATION",
  "INVALID_INTENT",
  "INTENT_CONFLICT",
  "ATTEMPT_NOT_FOUND",
  "PROFILE_UNAVAILABLE",
  "BUSY",
  "JOURNAL_CONFLICT",
  "CORRELATION_MISMATCH",
  "INVALID_RECEIPT",
  "PROTOCOL_VIOLATION",
  "TRANSPORT_FAILURE",
  "ARM_UNCERTAIN",
  "SOCKET_CLOSE_FAILURE",
  "COORDINATION_FAILURE",
] as const;
export type TerminalPaymentErrorCode = (typeof terminalPaymentErrorCodes)[number];

/**
 * The code doubles as the message, so callers can branch on `code` and logs still show the reason.
 */
export class TerminalPaymentError extends Error {
  constructor(readonly code: TerminalPaymentErrorCode) {
    super(code);
    this.name = "TerminalPaymentError";
  }
}

/**
 * Throws unless the condition holds. As an assertion, it also narrows types for the code after the
 * call, so checks of optional values can rely on it.
 */
export function ensure(
  condition: boolean,
  code: TerminalPaymentErrorCode = "PROTOCOL_VIOLATION",
): asserts condition {
  if (!condition) throw new TerminalPaymentError(code);
}

export type TerminalEndpoint = { host: string; port: number };

/** A terminal, and how this phone (`executorId`) connects to it on the shop's network. */
export type TerminalConfiguration = {
  terminalId: string;
  terminalRevision: number;
  /**
   * The number by which the bank knows the terminal, distinct from `terminalId`. Undefined means
   * that there is nothing to compare an answer with.
   */
  terminalBankId?: string;
  merchantBankId?: string;
  model?: string;
  firmwareVersion?: string;
  profileId: string;
  endpoint: TerminalEndpoint;
  executorId: string;
};

/** A payment of one amount on one terminal. It never changes once its attempt is in the journal. */
export type TerminalPaymentIntent = TerminalConfiguration & {
  attemptId: string;
  checkoutId: string;
  paymentPartId: string;
  amountRial: number;
  currency: "IRR";
  requestReference: string;
};

/**
 * The length limit counts characters before trimming, so 201 spaces and letters fail even if the
 * trimmed text is shorter. Text of spaces alone fails too.
 */
const isText = (value: unknown) =>
  typeof value === "string" && value.length <= 200 && value.trim().length > 0;
const isAbsentOrText = (value: unknown) => value === undefined || isText(value);
/**
 * Safe integers only, since a larger number could already have been rounded. Zero, fractions and
 * numeric strings fail.
 */
const isPositiveWhole = (value: unknown) => Number.isSafeInteger(value) && (value as number) >= 1;

/** Whether the host is a device's private IPv4 address, as on the shop's network. A public one may be a stranger's. */
export function isPrivateHost(host: unknown) {
  if (typeof host !== "string") return false;
  const parts = host.split(".");
  if (parts.length !== 4 || !parts.every((part) => /^(0|[1-9]\d{0,2})$/.test(part))) return false;
  const [first, second, third, last] = parts.map(Number);
  if ([first, second, third, last].some((part) => part > 255)) return false;
  const isPrivate =
    first === 10 || (first === 172 && second >= 16 && second <= 31) || (first === 192 && second === 168);
  // A last part of 0 or 255 commonly denotes a network or a broadcast address, not one device.
  return isPrivate && last !== 0 && last !== 255;
}

export function validateTerminalConfiguration(configuration: TerminalConfiguration) {
  const { endpoint } = configuration;
  // The host check comes first: for a missing endpoint it returns false, and the chain stops
  // before `endpoint.port` is read.
  const valid =
    isPrivateHost(endpoint?.host) &&
    isPositiveWhole(endpoint.port) &&
    endpoint.port <= 65535 &&
    isPositiveWhole(configuration.terminalRevision) &&
    isText(configuration.terminalId) &&
    isText(configuration.profileId) &&
    isText(configuration.executorId) &&
    isAbsentOrText(configuration.terminalBankId) &&
    isAbsentOrText(configuration.merchantBankId) &&
    isAbsentOrText(configuration.model) &&
    isAbsentOrText(configuration.firmwareVersion);
  if (!valid) throw new TerminalPaymentError("INVALID_CONFIGURATION");
}
export const validateProbeConfiguration = validateTerminalConfiguration;

export function validatePaymentIntent(intent: TerminalPaymentIntent) {
  // Runs first, so an intent with bad connection settings fails with "INVALID_CONFIGURATION", even
  // if its amount is wrong too.
  validateTerminalConfiguration(intent);
  const valid =
    intent.currency === "IRR" &&
    isPositiveWhole(intent.amountRial) &&
    isText(intent.attemptId) &&
    isText(intent.checkoutId) &&
    isText(intent.paymentPartId) &&
    isText(intent.requestReference);
  if (!valid) throw new TerminalPaymentError("INVALID_INTENT");
}

/**
 * Copies only the listed fields, with a new endpoint object, so later changes to the caller's
 * object don't reach the copy. Optional fields that are undefined get no key. A new field of the
 * intent must be added here, or both the copy and `samePaymentIntent` ignore it.
 */
export function copyIntent(intent: TerminalPaymentIntent): TerminalPaymentIntent {
  return {
    attemptId: intent.attemptId,
    checkoutId: intent.checkoutId,
    paymentPartId: intent.paymentPartId,
    terminalId: intent.terminalId,
    terminalRevision: intent.terminalRevision,
    ...(intent.terminalBankId !== undefined && { terminalBankId: intent.terminalBankId }),
    ...(intent.merchantBankId !== undefined && { merchantBankId: intent.merchantBankId }),
    ...(intent.model !== undefined && { model: intent.model }),
    ...(intent.firmwareVersion !== undefined && { firmwareVersion: intent.firmwareVersion }),
    profileId: intent.profileId,
    executorId: intent.executorId,
    endpoint: { host: intent.endpoint.host, port: intent.endpoint.port },
    amountRial: intent.amountRial,
    currency: intent.currency,
    requestReference: intent.requestReference,
  };
}

export function samePaymentIntent(one: TerminalPaymentIntent, other: TerminalPaymentIntent) {
  // Copying first drops unrelated properties. The endpoint is taken out because two equal
  // endpoints are still different objects under `===`.
  const { endpoint, ...facts } = copyIntent(one);
  const { endpoint: otherEndpoint, ...otherFacts } = copyIntent(other);
  // The names come from both sides, so a field that only one intent has, such as `model`, counts
  // as a difference.
  const names = new Set([...Object.keys(facts), ...Object.keys(otherFacts)]) as Set<keyof typeof facts>;
  return (
    endpoint.host === otherEndpoint.host &&
    endpoint.port === otherEndpoint.port &&
    [...names].every((name) => facts[name] === otherFacts[name])
  );
}
