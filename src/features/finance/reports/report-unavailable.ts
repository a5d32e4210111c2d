/** Whether a report failed to load because the service does not have it. A retry would not help then. */
export function isReportUnavailable(failure: unknown): boolean {
  return typeof failure === "object" && failure !== null && "status" in failure && failure.status === 404;
}
