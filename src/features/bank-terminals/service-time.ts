import { terminalRun } from "./terminal-run";

/** Sets the clock of `serviceTime` to the date of a reply that has just arrived. */
export function setServiceTime(date?: string | null) {
  const at = Date.parse(date ?? "");
  if (!Number.isNaN(at)) terminalRun().serviceTime = { at, since: performance.now() };
}

/**
 * Returns the current time by the service's clock, or by the phone's until the service has sent its time. The service
 * rejects results whose time comes from a phone with a wrong clock.
 */
export function serviceTime(): string {
  const known = terminalRun().serviceTime;
  return new Date(known ? known.at + performance.now() - known.since : Date.now()).toISOString();
}
