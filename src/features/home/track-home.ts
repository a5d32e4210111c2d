import { track } from "@/core/reports/analytics";

type HomeEvents = {
  home_attention_tap: { key: string; lane: string; severity: string };
  home_pulse_shown: { count: number; ids: string };
  home_pulse_tap: { id: string | number; has_action: boolean };
  home_pulse_evidence: { id: string | number };
  home_improve_snooze: { key: string };
  home_improve_hide: { key: string };
};

/** Reports an event to analytics. All events of the home tab go through here. */
export function trackHome<E extends keyof HomeEvents>(event: E, properties: HomeEvents[E]) {
  track(event, properties);
}
