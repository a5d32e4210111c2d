/** The customer would owe more than they may; with a reason it is allowed. */
export const CREDIT_LIMIT_EXCEEDED = "CREDIT_LIMIT_EXCEEDED";
