/** Reports the text of an SMS, after Android has asked the user to share that one message with the app. */
export type SmsUserConsentModule = {
  addListener: (event: "onMessage", handler: (event: { message?: string }) => void) => { remove: () => void };
  start: () => Promise<void>;
  stop: () => void;
};

/** Returns null, because only Android can share an SMS with an app. On iOS, the keyboard suggests the code. */
export function findSmsUserConsent(): SmsUserConsentModule | null {
  return null;
}
