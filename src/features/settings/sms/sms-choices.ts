import type { SmsEventSetting, SmsNotificationSettings } from "./api";

/** Where the user has put a switch, and what the server said at that moment. */
export type SmsChoices = Record<string, { value: boolean; seenServerValue: boolean }>;

/** The text that a customer misses most stands first. */
export const FIRST_EVENT = "order_registered";

export const customerEvents = ({ events }: SmsNotificationSettings): SmsEventSetting[] =>
  events
    .filter(({ group }) => group === "customer")
    .sort((one, other) => Number(other.key === FIRST_EVENT) - Number(one.key === FIRST_EVENT));

/** A choice made against an older state of the server no longer counts. */
export function chosenValue(choices: SmsChoices, { key, enabled }: SmsEventSetting): boolean {
  const choice = Object.hasOwn(choices, key) ? choices[key] : undefined;
  return choice?.seenServerValue === enabled ? choice.value : enabled;
}

export const changedEvents = (events: SmsEventSetting[], choices: SmsChoices) =>
  events.filter((event) => chosenValue(choices, event) !== event.enabled);
