import { Linking } from "react-native";
import { TextLink } from "./text-link";

/** Where the user allows the app what the system no longer asks for. A browser has no such page. */
export function openPhoneSettings() {
  Linking.openSettings?.().catch(() => {});
}

/** What was refused, and where it can be allowed once the system has stopped asking. */
export function permissionDeniedText(text: string, { canAskAgain }: { canAskAgain: boolean }): string {
  return canAskAgain ? text : `${text}. در تنظیمات گوشی به پارمل اجازه دهید.`;
}

/** Wherever a sentence sends the user to the phone's settings, a button leads there. */
export const namesPhoneSettings = (text: string) => /تنظیمات (گوشی|دستگاه)/.test(text);
export const PHONE_SETTINGS_ACTION = { label: "تنظیمات", onPress: openPhoneSettings };

export function PhoneSettingsLink({ text, className }: { text: string; className?: string }) {
  if (!namesPhoneSettings(text)) return null;
  return <TextLink label="باز کردن تنظیمات" onPress={openPhoneSettings} className={className} />;
}
