import { Linking } from "react-native";
import { haptic } from "./haptic";
import { Toast } from "./toast";

/** Opens a URL in another app, such as the phone app or the browser. */
export async function openExternalLink(address: string) {
  try {
    await Linking.openURL(address);
    haptic.impact();
  } catch {
    refuseLink();
  }
}

/** Opens a URL from outside the app. Anyone may have written the URL, so only `http` and `https` are allowed. */
export async function openWebLink(address: string) {
  if (/^https?:\/\//i.test(address.trim())) await openExternalLink(address.trim());
  else refuseLink();
}

const refuseLink = () => Toast.show({ type: "error", text1: "خطا", text2: "امکان باز کردن لینک نیست" });
