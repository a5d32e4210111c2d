import { Linking } from "react-native";
import { TextLink } from "./text-link";

/**
 * Opens the app's system settings, where the user can grant a permission that the system no longer asks for. No-op in a
 * browser.
 */
export function openPhoneSettings() {
  Linking.openSettings?.().catch(() => {});
}

/** If the system will not ask again, adds to `text` that the user must grant access in the phone's settings. */
export function permissionDeniedText(text: string, { canAskAgain }: { canAskAgain: boolean }): string {
  return canAskAgain ? text : `${text}. در تنظیمات گوشی به پارمل اجازه دهید.`;
}

/** Whether a message mentions the phone's settings. If so, a button that opens them is shown with the message. */
export const namesPhoneSettings = (text: string) => /تنظیمات (گوشی|دستگاه)/.test(text);
export const PHONE_SETTINGS_ACTION = { label: "تنظیمات", onPress: openPhoneSettings };

export function PhoneSettingsLink({ text, className }: { text: string; className?: string }) {
  if (!namesPhoneSettings(text)) return null;
  return <TextLink label="باز کردن تنظیمات" onPress={openPhoneSettings} className={className} />;
}
