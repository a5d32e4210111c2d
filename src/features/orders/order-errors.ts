/** The customer would owe more than their credit limit. With a reason, the service accepts the request. */
export const CREDIT_LIMIT_EXCEEDED = "CREDIT_LIMIT_EXCEEDED";
