/** Whether the service lacks this report: a retry would not help. */
export function isReportUnavailable(failure: unknown): boolean {
  return typeof failure === "object" && failure !== null && "status" in failure && failure.status === 404;
}
