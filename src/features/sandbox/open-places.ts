/*
 * Opens the places that the sandbox cards and sheets lead to: the app's own screen through the
 * router, and web panel pages through the system. A panel page that fails to open ends in a toast,
 * so callers need no error handling.
 */
import { router } from "expo-router";
import { Linking } from "react-native";
import { panelUrl } from "@/core/panel-url";
import { SANDBOX_PANEL_SETTINGS_PATH, SANDBOX_SCREEN_PATH } from "@/domain/sandbox/sandbox-model";
import { SHOP_START_PANEL_SITE_PATH } from "@/features/shop-start/records";
import { Toast } from "@/ui/toast";

export const openSandboxScreen = () => router.push(SANDBOX_SCREEN_PATH);
export const openSandboxPanelSettings = () => openPanel(SANDBOX_PANEL_SETTINGS_PATH);
export const openShopStartPanelSite = () => openPanel(SHOP_START_PANEL_SITE_PATH);

async function openPanel(path: string) {
  try {
    await Linking.openURL(panelUrl(path));
  } catch {
    Toast.show({
      type: "error",
      text1: "پنل وب باز نشد",
      text2: "مرورگری برای باز کردن پیوند پیدا نشد.",
    });
  }
}
