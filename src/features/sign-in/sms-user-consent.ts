/** Hands over the text of an SMS, after the phone has asked the user for that one message. */
export type SmsUserConsentModule = {
  addListener: (event: "onMessage", handler: (event: { message?: string }) => void) => { remove: () => void };
  start: () => Promise<void>;
  stop: () => void;
};

/** Only Android offers this; elsewhere the keyboard suggests the code. */
export function findSmsUserConsent(): SmsUserConsentModule | null {
  return null;
}
