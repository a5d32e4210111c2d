import { NativeModules } from "react-native";
import type { SmsUserConsentModule } from "./sms-user-consent";

type Handler = Parameters<SmsUserConsentModule["addListener"]>[1];

const handlers = new Set<Handler>();
let stopHandling: (() => void) | undefined;

const SmsUserConsent: SmsUserConsentModule = {
  addListener: (_event, handler) => {
    handlers.add(handler);
    return { remove: () => void handlers.delete(handler) };
  },
  start: async () => {
    const { startSmsHandling } =
      require("@eabdullazyanov/react-native-sms-user-consent") as typeof import("@eabdullazyanov/react-native-sms-user-consent");
    stopHandling = startSmsHandling((event) => {
      for (const handler of handlers) handler({ message: event?.sms });
    });
  },
  stop: () => {
    stopHandling?.();
    stopHandling = undefined;
  },
};

/** Returns null in a build without the library's native code, such as Expo Go. */
export function findSmsUserConsent(): SmsUserConsentModule | null {
  return NativeModules.ReactNativeSmsUserConsent ? SmsUserConsent : null;
}
