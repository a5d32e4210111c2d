import type { SmsEventSetting, SmsNotificationSettings } from "./api";

/** The switches that the user has changed, by event key, each with the server's value at the time of the change. */
export type SmsChoices = Record<string, { value: boolean; seenServerValue: boolean }>;

/** Listed first, since customers would miss this text message most. */
export const FIRST_EVENT = "order_registered";

export const customerEvents = ({ events }: SmsNotificationSettings): SmsEventSetting[] =>
  events
    .filter(({ group }) => group === "customer")
    .sort((one, other) => Number(other.key === FIRST_EVENT) - Number(one.key === FIRST_EVENT));

/** Returns the user's choice, or `enabled` if there is no choice or `enabled` has changed on the server since. */
export function chosenValue(choices: SmsChoices, { key, enabled }: SmsEventSetting): boolean {
  const choice = Object.hasOwn(choices, key) ? choices[key] : undefined;
  return choice?.seenServerValue === enabled ? choice.value : enabled;
}

export const changedEvents = (events: SmsEventSetting[], choices: SmsChoices) =>
  events.filter((event) => chosenValue(choices, event) !== event.enabled);
