/**
 * The service's error code if the customer would owe more than their credit limit. With a reason from a user who may
 * override the limit, the service accepts the request.
 */
export const CREDIT_LIMIT_EXCEEDED = "CREDIT_LIMIT_EXCEEDED";
